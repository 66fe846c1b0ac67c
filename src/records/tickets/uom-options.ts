/** The units in which a ticket's quantity can be entered. */
export const UOM_OPTIONS: readonly string[] = ['Ton', 'Cubic Yard', 'Load'];
