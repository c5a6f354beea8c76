/** How the manual is written down: each language has the same sections, points and figures, in its own words. */

export interface ManualSection {
  t: string;
  /** Its picture. */
  img?: PictureKey;
  /** The paragraph and the points may hold bold words. */
  p: string;
  li?: string[];
  tip?: string;
}

export type PictureKey =
  | "a_main"
  | "b_menu"
  | "c_windows"
  | "d_karty"
  | "e_bod"
  | "f_lodka"
  | "g_auto"
  | "h_3d"
  | "i_oblast"
  | "j_vyvozy"
  | "k_dennik"
  | "l_poslat"
  | "m_echo";
