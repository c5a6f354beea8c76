export const mission = {
  plan: {},
  zones: {},
  editor: {},
  trip: {},
  home: {},
  commands: {},
  guard: {},
};
