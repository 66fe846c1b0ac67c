/** The units that users can choose for a ticket's quantity. */
export const UOM_OPTIONS: readonly string[] = ['Ton', 'Cubic Yard', 'Load'];
