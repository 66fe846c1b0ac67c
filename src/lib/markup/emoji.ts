import { nameToEmoji } from 'gemoji';
import { lookUp } from '../values/objects';
import type { Maybe } from '../values/presence';

/** Replaces short codes, such as ":tada:", by their emoji. The result is plain text. */
export function emojiText(text: Maybe<string>): string {
  return (text ?? '').replace(/:([\w+-]+):/g, (code, name: string) => lookUp(nameToEmoji, name) ?? code);
}

export function emojiByName(name: Maybe<string>): string {
  return name ? emojiText(/^:|:$/.test(name) ? name : `:${name}:`) : '';
}
