/**
 * Holds the English wording for the app as a whole: loading, mode, sign-in, dialogs and updates.
 * `updates.lines` has one line for each state of an update, and `busyAsk` is the question for a
 * refresh while the boat is connected or measuring. Some texts quote a button and have to change
 * with it: `ready` quotes `refresh`, `oldToast` quotes `oldGet`, and `packageSteps` quotes
 * `apkOk`. `packageSteps` is a template literal over several lines, so its line breaks are part of
 * the text, and indenting the lines to fit the code would put those spaces into the message.
 */
export const app = {
  leaveLater:
    "Not now: the boat is connected or a measurement is running, and without the app you couldn't stop the boat.",
  notStored: "This device has no room left: the change was not saved.",
  loading: "Loading map",
  loaded: "Map loaded",
  mode: {
    title: "App mode",
    simple: "Simple",
    adv: "Advanced",
  },
  exportFailed: "Export failed.",
  account: {
    logIn: "Log in",
    ended:
      "Your sign-in has ended. What you add now stays on this device, and goes into your account once you sign in again.",
    guest: "The bottom map opens once you have signed in and your account is approved.",
    guestNext: "Sign in or sign up, then ask the administrator to approve you.",
    waiting: "Your account is waiting for the administrator's approval.",
    waitingNext: "Once you have access, you can open bottom maps and control the boat.",
  },
  dialogs: {
    cancel: "Cancel",
    close: "Close",
    save: "Save",
    remove: "Delete",
    yes: "Yes",
    closeMessage: "Close message",
    enterValue: "Enter a value",
    notice: "Important notice",
    sure: "Are you sure?",
    confirm: "Confirm action",
    understood: "Got it",
  },
  partMissing: "This could not be loaded. Try again with internet.",
  partOutdated: "The app has a new version. Refresh it, then this will open.",
  storesNothing:
    "Not saved: this browser doesn't let the app store anything. You can allow it in the browser's settings.",
  updates: {
    lines: {
      checking: "App update: checking…",
      current: "App update: you have the latest version.",
      downloading: "App update: downloading the new version…",
      ready: "App update: a new version is ready – press “Refresh”.",
      offline:
        "App update: no internet. Connect the tablet to the internet (Wi-Fi or mobile data) and the new version downloads by itself.",
      failed: "App update: the server is unreachable, I will try again.",
    },
    noInternet:
      "The app cannot update – connect the tablet to the internet (Wi-Fi or mobile data). The new version then downloads by itself.",
    refresh: "Refresh",
    refreshNew: "New version – Refresh",
    busyAsk:
      "The boat is connected or a measurement is running. After refreshing, the app reloads and reconnects the boat by itself (a mission in the boat keeps running, the app follows it again after a few seconds). Refresh now?",
    failed: "Refresh failed. Close the app completely and open it again – the new version loads on start.",
    oldTitle: "A new version of the app is available",
    oldGet: "Download the new app",
    oldToast: "A new version of the app is available. Open the Menu and tap “Download the new app”.",
    apkTitle: "New app version",
    apkOk: "Download",
    copied: "The link is copied. Paste it into the Chrome browser.",
    openInBrowser: "Open in the browser:",
    newApp: {
      title: "New app",
      ok: "Download the app",
      later: "Later",
      text: "Diduzu Dod is now a standalone app, “QLM Diduzu Dod” – it starts instantly even without internet and updates itself. Download it and sign in with the same account.\n\nScans saved only in this app – upload them to the cloud first (My scans, the ☁ button), the new app cannot see them.",
    },
    versionReady: "New version ready",
    later: "Later",
    refreshing: "Refreshing…",
    packageSteps: `1) Tap “Download”: the browser opens and downloads the app's file.
2) When it is there, tap it (in the notification or in Downloads) and tap “Install”.
3) If Android asks for permission to install from this source, allow it (once is enough).
You stay signed in, and your data is kept.`,
  },
};
