/** What is set up at the start, in this order: for the console a name, and the work. */
export type SetUpSteps = [name: string, run: () => void][];
