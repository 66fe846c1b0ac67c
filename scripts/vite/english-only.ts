import type { Plugin } from 'vite';

const TEXTS = /\/react-aria\/dist\/private\/intl\//;
const ENGLISH = /\/en-US\.mjs$/;
const CALENDARS = /\/@internationalized\/date\/dist\/private\/createCalendar\.mjs$/;

const WESTERN_CALENDAR = `
  import { GregorianCalendar } from './calendars/GregorianCalendar.mjs';
  export const createCalendar = () => new GregorianCalendar();
`;

/**
 * Leaves out what React Aria brings for other languages: its texts, and calendars such as the Hebrew one. The client speaks English, and
 * is translated as a whole; React Aria falls back to English where a language is missing.
 */
export function englishOnly(): Plugin {
  return {
    name: 'english-only',
    apply: 'build',

    load: {
      filter: { id: { include: [TEXTS, CALENDARS], exclude: ENGLISH } },
      handler: (id) => (CALENDARS.test(id) ? WESTERN_CALENDAR : 'export default undefined;'),
    },
  };
}
