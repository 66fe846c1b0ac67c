export interface Assumption {
  /** The file in `docs/server`: "crews.md". */
  page: string;
  text: string;
  /** What relies on it. */
  reliance: string;
}

const pages = import.meta.glob<string>(['../../docs/server/*.md', '!**/README.md'], {
  query: '?raw',
  import: 'default',
  eager: true,
});

/** The rows of the tables in `docs/server`. */
export const ASSUMPTIONS: readonly Assumption[] = Object.entries(pages).flatMap(([path, page]) =>
  [...page.matchAll(/^\| (.+?) \| (.+) \|$/gm)].map(([, text = '', reliance = '']) => ({
    page: path.slice(path.lastIndexOf('/') + 1),
    text,
    reliance,
  })),
);

/** Whether a row is about this name of this resource. Both stand in backticks. */
export function isAbout({ text }: Assumption, type: string, name: string): boolean {
  return text.includes(`\`${type}\``) && text.includes(`\`${name}\``);
}
