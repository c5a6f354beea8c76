/** Tells the user of scans around a place that couldn't be read. */

import { QDlg } from "../app/dialogs";
import { texts } from "../texts";

export function tellProblems(problems: readonly string[]): void {
  const [intro, details] = texts.places.notShown;
  void QDlg.alert([intro, "", ...problems, "", details].join("\n"));
}
