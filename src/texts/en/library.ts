/**
 * Holds the English wording for the list of the user's scans: asking for access, uploading,
 * loading, deleting, sharing and clearing the cache. Messages about a failure take the reason as a
 * parameter and put it last, after a colon. Progress messages take the current scan and the total.
 * `empty` is in single quotes because its text contains straight double quotes.
 */
export const library = {
  title: "My scans",
  close: "Close",
  signedIn: (user: string) => `Signed in: ${user} · open your scans via “My scans”`,
  rename: "Rename",

  access: {
    hint: "The administrator will see you in the request list. If you like, tell them who you are and why you need the bottom map.",
    note: "Note for the administrator (optional)",
    ask: "Request access",
    asked: "✓ Request sent to the administrator. Once approved, the app refreshes by itself.",
    notAsked: (reason: string) => `Could not send: ${reason}`,
  },

  autoUpload: "Save scans to the cloud automatically (when there is internet)",
  uploading: "Saving…",
  waiting: "⏳ waiting for internet",
  uploadLater: "There is no internet now – the scan will upload to the cloud by itself once there is.",
  // No full stop is added after `reason`, so a reason brings its own if it needs one. `noRoom`
  // below starts in lower case and so can follow such a colon.
  notUploaded: (reason: string) => `The scan was not saved to the cloud: ${reason}`,
  noRoom: "this device has no room left. Delete something here and try again.",
  deleteHere: "Permanently delete this scan from this device?",
  loadingNumber: (number: number) => `Loading scan #${number}…`,
  notLoaded: (reason: string) => `The scan could not be loaded: ${reason}`,

  listFailed: (reason: string) => `Failed to load the list: ${reason}`,
  encrypted:
    "All scans stored on Veldorka are encrypted on the server (XChaCha20-Poly1305). You can open them only here in the app after signing in to your account – they cannot be used anywhere else.",
  empty: 'Nothing yet. Add a scan with the "Add scans" button (export "Scan data") – it will be saved here.',
  lake: "Lake",
  noLocation: "No location",
  last: (day: string) => `last ${day}`,
  onMap: "is on the map",
  loadAll: (n: number) => `Load all (${n})`,
  // `i` is printed as passed and has to count from 1: 2 and 5 give "Loading scan 2/5 from the
  // server…".
  loadingFrom: (i: number, n: number) => `Loading scan ${i}/${n} from the server…`,
  // Ends in a colon, unlike its neighbours, so the progress can be put behind it.
  downloading: (i: number, n: number) => `Downloading scan ${i}/${n}:`,
  // `megabytes` is printed as it is, so any rounding has to be done before the call.
  processing: (i: number, n: number, megabytes: number) => `Processing scan ${i}/${n} (${megabytes} MB)…`,
  // Takes one string, so several reasons have to be joined before the call; the same goes for
  // `skipped`.
  failed: (reasons: string) => `Failed to load: ${reasons}`,
  skipped: (reasons: string) => `Skipped: ${reasons}`,
  notDownloaded: (reason: string) => `The scan could not be downloaded: ${reason}`,
  deleteThere: "Delete this scan from the Veldorka server?",
  notDeleted: "Deletion failed",

  sharing: {
    needsInternet: "Sharing can be set up only with internet.",
    noInternet: "Sharing cannot be set up without internet.",
    failed: "It failed.",
    shared: (name: string) => `Your scans in the cloud are now visible to: ${name}`,
    stopAsk: "Stop sharing with this user?",
    goesOn: "This user still sees your scans: sharing cannot be stopped without internet.",
  },

  cache: {
    clear: "Delete scans from the browser",
    cleared: "The scan cache is cleared. The scans from the boat stayed.",
    notCleared: "The scans could not be deleted. Try again.",
  },
};
