/** The steps of the start, in this order. The name is for the console. */
export type SetUpSteps = [name: string, run: () => void][];
