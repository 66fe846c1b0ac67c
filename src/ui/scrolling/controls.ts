/** Matches the elements at which the Tab key stops. */
export const CONTROLS = ':is(a[href], button, input, select, textarea, [tabindex="0"]):not(:disabled)';
