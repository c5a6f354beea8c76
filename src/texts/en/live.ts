export const live = {
  recording: {},
  upkeep: {},
  panel: {},
  echogram: {},
  downscan: {},
};
