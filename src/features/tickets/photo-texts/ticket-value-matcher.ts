import { CONFIDENCE_INDEX, MIN_VERIFIED_CONFIDENCE } from '@lib/hauling/tickets';
import { sortByDescending } from '@lib/lists/sort-by';
import { levenshteinDistance } from '@lib/text/edit-distance';
import { isJsonObject } from '@lib/values/objects';
import { isBlank, type Maybe } from '@lib/values/presence';

/** A word on a photo: its text, its place among the photo's words, and how sure the reading is, in percent. */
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

/** Reads a number and drops its unit: 1250 for "1,250 lbs". Returns null for a date or a time, such as "12/28" or "10:35". */
function readQuantity(text: string): number | null {
  const [, figure] = /^([\d.]+)\D*$/.exec(text.replaceAll(/[,\s]/g, '')) ?? [];
  const number = Number.parseFloat(figure ?? '');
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

/** Returns the surest word that equals the value. With `fuzzy`, upper and lower case are equal, and one character may differ. */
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

    // The photo may have no space before the unit: "21.50T".
    const number = readQuantity(text);
    return number === null ? Infinity : levenshteinDistance(String(number), String(value));
  }

  const words = sortByDescending(photos.flatMap(wordsOf), (word) => word[CONFIDENCE_INDEX]);
  return words.find((word) => distanceOf(word) === 0) ?? words.find((word) => distanceOf(word) === 1);
}

/** Returns the word that reads as this quantity, with or without a unit. */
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
