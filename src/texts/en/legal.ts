/**
 * The English section is empty, but the table still gets its `legal` key.
 */
export const legal = {};
