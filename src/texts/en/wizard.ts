/**
 * Holds the English wording for a guide that leads the user through a first trip in three steps.
 * `steps` gives the headings in order, and the texts below follow it: maps over the internet, then
 * the boat's Wi-Fi and a restart, then boat, home and scan. The order matters, because maps need
 * the internet that the second step turns off. Many texts come in pairs, such as `home` and
 * `noHome`: one confirms that a condition is met, the other tells the user how to meet it. The
 * closing texts include a refusal for a boat on a mission.
 */
export const wizard = {
  title: "First trip guide",
  steps: ["Maps by location", "Boat Wi-Fi and a fresh start", "Boat, home, scan"],
  lookingForInternet: "Checking whether there is internet…",
  online: "The internet is on.",
  offline: "Turn on the internet (Wi-Fi with internet or mobile data) – maps can only be downloaded with it.",
  position: "The tablet position (GPS) is known.",
  noPosition: "Waiting for the tablet position (GPS) – allow location and go to an open place.",
  maps: "The maps of this place are downloaded and work without internet.",
  downloading: "Downloading the area maps and place detail…",
  lookingForMaps: "Looking for the maps of this place…",
  noMaps: "The maps of this place are not downloaded yet.",
  /** Where the provider of the maps forbids downloads. */
  browse:
    "Zoom in on your water on the map while you have internet. What you have seen works without it, too.",
  download: "Download maps by location",
  next: "Next",
  skip: "Skip",
  joinBoat:
    "Turn off the internet and connect the tablet (or phone) to the boat's Wi-Fi. Switch the boat on and leave it on the shore next to you.",
  restart:
    "Then close the app and start it again. After starting, the guide returns to the next step by itself.",
  connected: "The boat is connected.",
  notConnected: "The boat is not connected yet.",
  exit: "Close the app",
  exitAsk: "Close the app? A running scan will be saved.",
  exitOk: "Turn off",
  onMission: "The boat is on a mission. Stop it or wait until it is done, then close the app.",
  joined: "I am on the boat's Wi-Fi",
  connect: "Connect the boat (it connects by itself when the tablet is on its Wi-Fi).",
  sonar:
    "The boat sonar switches on by itself – you see the sonar right away, even with the boat on the shore.",
  home: "Home is set.",
  noHome:
    "Put the boat on the shore next to you (within 10 m of the tablet) – home sets itself. Or set it in Autopilot → More.",
  scan: "A scan is running or done.",
  noScan:
    "Autopilot → Bottom map: drag the area into place with your finger and confirm it under the map. After the scan the boat stays where it is and you decide what next.",
  voice:
    "Voice control (beta): turn it on with the Voice icon and record the words in the Menu. Try it in test mode first.",
  autopilot: "Open autopilot",
  finish: "Finish the guide",
};
