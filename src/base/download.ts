/** Hands data over to the user as a file. */

/** The browser needs the address for a moment after the click. */
const KEPT = 3000;

export function downloadFile(name: string, type: string, data: BlobPart): void {
  const link = document.createElement("a");
  link.href = URL.createObjectURL(new Blob([data], { type }));
  link.download = name;
  document.body.append(link);
  link.click();
  link.remove();
  setTimeout(() => URL.revokeObjectURL(link.href), KEPT);
}
