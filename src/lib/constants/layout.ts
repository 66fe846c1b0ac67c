/** Pixels taken by the title bar and the tab bar together. */
export const TITLE_AND_TAB_BAR_HEIGHT = 125;
