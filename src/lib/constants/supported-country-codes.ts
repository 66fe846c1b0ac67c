/** The search for an address finds places in these countries. */
export const SUPPORTED_COUNTRY_CODES: readonly string[] = ['us', 'ca'];
