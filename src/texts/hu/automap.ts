import type { Texts } from "..";

export const automap: Texts["automap"] = {
  waiting: "Várom a helyzetet – csatlakoztasd a hajót",
  centre: "Hajó",
  northTip: "Térkép észak felé",
  depths: "Mélységek",
  hardness: "Keménység",
  lines: "Vonalak",
};
