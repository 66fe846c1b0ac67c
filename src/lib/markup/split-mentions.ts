import { groupToMap } from '../lists/group-by';
import { uniq } from '../lists/uniq';
import { firstWord } from '../text/words';
import { isPresent, type Maybe } from '../values/presence';

export interface MentionPart {
  text: string;
  /** The mentioned person's name, as it is in the list of names. Missing for ordinary text. */
  name?: string;
}

const firstNameOf = (name: string) => firstWord(name) ?? name;

/**
 * Splits a text at its mentions. A mention is "@" and a person's full or first name, with or without capitals. A first name that
 * several of the people share stays as typed, because it does not say who is meant.
 */
export function splitMentions(text: Maybe<string>, names: readonly Maybe<string>[] = []): MentionPart[] {
  const people = uniq(names.filter(isPresent));
  const namesakes = [...groupToMap(people, (name) => firstNameOf(name).toLowerCase()).values()];
  const spellings = [
    ...people.map((name) => ({ name, spelling: name })),
    ...namesakes.flatMap(([name, ...others]) =>
      others.length > 0 ? [] : { name, spelling: firstNameOf(name) },
    ),
  ].toSorted((a, b) => b.spelling.length - a.spelling.length);

  const parts: MentionPart[] = [];
  const whole = text ?? '';
  let taken = 0;

  for (let at = whole.indexOf('@'); at !== -1; at = whole.indexOf('@', Math.max(at + 1, taken))) {
    const mention = spellings.find(({ spelling }) => standsAt(whole, at + 1, spelling));
    if (!mention) continue;

    parts.push({ text: whole.slice(taken, at) }, { text: `@${mention.name}`, name: mention.name });
    taken = at + 1 + mention.spelling.length;
  }

  return [...parts, { text: whole.slice(taken) }].filter((part) => part.text !== '');
}

/** "@Annette" does not mention Ann. */
function standsAt(text: string, start: number, spelling: string): boolean {
  const end = start + spelling.length;
  return text.slice(start, end).toLowerCase() === spelling.toLowerCase() && !/\p{L}/u.test(text.charAt(end));
}
