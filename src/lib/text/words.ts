import { compact, type Maybe } from '../values/presence';

export function wordsOf(text: Maybe<string>): string[] {
  return compact(text?.split(/\s+/));
}

export function firstWord(text: Maybe<string>): string | undefined {
  return wordsOf(text)[0];
}
