/** Hands data over to the user as a file. */

/** The browser may first ask the user where the file should go. */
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
