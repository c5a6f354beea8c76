/** Hands data over to the user as a file. */

/** How long the data are kept for the browser, in ms: it may first ask the user where to save the file. */
const KEPT = 60_000;

export function downloadFile(name: string, type: string, data: BlobPart): void {
  const link = document.createElement("a");
  link.href = URL.createObjectURL(new Blob([data], { type }));
  link.download = name;
  document.body.append(link);
  link.click();
  link.remove();
  setTimeout(() => URL.revokeObjectURL(link.href), KEPT);
}
