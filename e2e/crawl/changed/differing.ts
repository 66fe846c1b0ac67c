/** Screens that do not follow all that others change, and why. */
export const DIFFERING: Readonly<Record<string, string>> = {};
