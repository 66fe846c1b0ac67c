import { CONFIDENCE_INDEX, MIN_VERIFIED_CONFIDENCE } from '@lib/hauling/tickets';
import { sortByDescending } from '@lib/lists/sort-by';
import { levenshteinDistance } from '@lib/text/edit-distance';
import { isJsonObject } from '@lib/values/objects';
import { isBlank, type Maybe } from '@lib/values/presence';

/** The text as read, its place among the photo's words, and the confidence in percent. */
export type Match = readonly [text: string, position: number, confidence: number];

export interface ReadPhoto {
  textractionData?: Maybe<Record<string, unknown>>;
}

interface ReadTicket {
  ticketNumber?: Maybe<string>;
  fileAttachments: readonly ReadPhoto[];
  materialUnitOfMeasureQuantities: readonly { quantity?: Maybe<number> }[];
}

type Value = Maybe<string | number>;

/** Commas and white space are passed over. */
function readQuantity(text: string): number | null {
  const number = Number.parseFloat(text.replaceAll(/[,\s]/g, ''));
  return Number.isFinite(number) ? number : null;
}

function wordsOf({ textractionData }: ReadPhoto): Match[] {
  const blocks: unknown[] = Array.isArray(textractionData?.Blocks) ? textractionData.Blocks : [];

  return blocks.flatMap((block, position): Match[] =>
    isJsonObject(block) && typeof block.Text === 'string'
      ? [[block.Text, position, Number(block.Confidence) || 0]]
      : [],
  );
}

/** The surest word that equals the value. A fuzzy look-up also takes another case, or one character more, less or wrong. */
export function findValue(
  photos: readonly ReadPhoto[],
  value: Value,
  { isNumber = false, fuzzy = false } = {},
): Match | undefined {
  if (isBlank(value)) return undefined;

  function distanceOf([text]: Match): number {
    if (!isNumber)
      return fuzzy
        ? levenshteinDistance(text.toLowerCase(), String(value).toLowerCase())
        : Number(text !== value) * 2;
    if (Number(text.replaceAll(',', '')) === Number(value)) return 0;
    if (!fuzzy) return Infinity;

    // A unit may cling to the figure: "21.50T".
    const number = readQuantity(text);
    return number === null ? Infinity : levenshteinDistance(String(number), String(value));
  }

  const words = sortByDescending(photos.flatMap(wordsOf), (word) => word[CONFIDENCE_INDEX]);
  return words.find((word) => distanceOf(word) === 0) ?? words.find((word) => distanceOf(word) === 1);
}

/** A fuzzy reading counts only when it is the same number. */
export function findQuantity(photos: readonly ReadPhoto[], quantity: Value): Match | undefined {
  const match =
    findValue(photos, quantity, { isNumber: true }) ??
    findValue(photos, quantity, { isNumber: true, fuzzy: true });
  return match && readQuantity(match[0]) === Number(quantity) ? match : undefined;
}

export function areAllMatchesVerified(ticket: ReadTicket): boolean {
  const photos = ticket.fileAttachments;
  const matches = [
    findValue(photos, ticket.ticketNumber),
    ...ticket.materialUnitOfMeasureQuantities.map(({ quantity }) => findQuantity(photos, quantity)),
  ];

  return (
    matches.length > 1 &&
    matches.every((match) => match && match[CONFIDENCE_INDEX] >= MIN_VERIFIED_CONFIDENCE)
  );
}
