import type { Row, Rows } from '@demo/database/row';

const ATTACK = 'document.documentElement.dataset.attacked=1';

export const HOSTILE_START = `"'></textarea>`;

const HOSTILE_TEXT = [
  `${HOSTILE_START}<b>bold</b><script>${ATTACK}</script><img alt="" src="data:," onerror="${ATTACK}">`,
  `[link](javascript:${ATTACK}) =SUM(A1:A9) \${1} {{1}} %s % \\ (*`,
  'W'.repeat(300),
].join(' ');

/** By the end of their keys. The other texts are codes that the server chooses from: statuses, kinds, zones. */
const TYPED_BY_PEOPLE =
  /(^|-)(name|nickname|title|label|abbreviation|description|notes?|comment|body|message|markdown|text|headline|summary|instructions|explanation|action|address|formatted|city|number|url)$|external-.*id$/;

const SIGN_IN_KEY = 'email-address';

/** Every text that people can type gets markup, a script, a formula, quotes and 300 letters without a break. */
export function makeTextsHostile(db: Rows): void {
  for (const { row, key, value } of typedTexts(db))
    row.set({ [key]: key.endsWith('url') ? `javascript:${ATTACK}` : `${value} ${HOSTILE_TEXT}` });
}

/** The type of the record that each hostile text belongs to, by what the text was before. */
export function typesByHostileText(db: Rows): ReadonlyMap<string, string> {
  return new Map(
    typedTexts(db).map(({ row, value }) => [value.split(` ${HOSTILE_TEXT}`)[0] ?? '', row.type]),
  );
}

function typedTexts(db: Rows): { row: Row; key: string; value: string }[] {
  const rows = new Set(
    db.schema.types.filter((type) => !type.isAbstract).flatMap(({ type }) => db.all(type)),
  );

  return [...rows].flatMap((row) =>
    Object.entries(row.stored).flatMap(([key, value]) =>
      typeof value === 'string' && key !== SIGN_IN_KEY && TYPED_BY_PEOPLE.test(key)
        ? { row, key, value }
        : [],
    ),
  );
}
