/**
 * Holds the English wording for simulating a boat: the start and end actions, the switch to noisy,
 * late data, and the reasons a simulation can't begin or load.
 */
export const simulator = {
  recordingRuns: "A recording of the real boat is still running. Save it first.",
  speed: "speed",
  begin: "Simulate a boat",
  end: "End the simulation",
  real: "real conditions",
  realTip: "GPS noise and data that arrives late and in bursts, as on the water",
  loading: "Loading reference scan #38…",
  realBoat: "Disconnect the real boat first.",
  noPosition: "There is no position yet – wait for the tablet's GPS or load a scan.",
  ended: "Simulation ended.",
  failed: "The simulation could not be loaded. Try again.",
};
