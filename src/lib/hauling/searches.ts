import { containsText } from '../text/search';
import { wordsOf } from '../text/words';
import { isPresent, type Maybe } from '../values/presence';

export type Texts<Name extends string> = Partial<Record<Name, Maybe<string>>>;

/** Returns the laborers or equipment that match at least one word. An empty text returns all of them. */
export function crewSearch<T extends Texts<'nickname' | 'externalId' | 'classificationName'>>(
  resources: readonly T[],
  text: Maybe<string>,
): T[] {
  const words = wordsOf(text);
  if (words.length === 0) return [...resources];

  return resources.filter(({ nickname, externalId, classificationName }) =>
    [nickname, externalId, classificationName].some((value) =>
      words.some((word) => containsText(value, word)),
    ),
  );
}

/** Returns the materials whose name contains the text, or whose external id equals it. An empty text returns none. */
export function materialTypeSearch<
  T extends Texts<'fullyQualifiedName' | 'displayName' | 'externalMaterialTypeId'>,
>(materialTypes: readonly T[], text: Maybe<string>): T[] {
  if (!isPresent(text)) return [];

  return materialTypes.filter(
    (type) =>
      containsText(type.fullyQualifiedName, text) ||
      containsText(type.displayName, text) ||
      type.externalMaterialTypeId === text,
  );
}
