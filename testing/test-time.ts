/** When tests take place: a Wednesday, at ten in the morning for the demo company. */
export const TEST_TIME = new Date('2026-06-10T15:00:00Z');
