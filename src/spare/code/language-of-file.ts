import type { StreamParser } from '@codemirror/language';
import { java } from '@codemirror/legacy-modes/mode/clike';
import { go } from '@codemirror/legacy-modes/mode/go';
import { javascript } from '@codemirror/legacy-modes/mode/javascript';
import { python } from '@codemirror/legacy-modes/mode/python';
import { lookUp } from '@lib/values/objects';

const LANGUAGES: Readonly<Record<string, StreamParser<unknown>>> = {
  go,
  java,
  js: javascript,
  py: python,
};

/** Returns the language of a file by the ending of its name, for `CodeEditor`. Null for plain text. */
export function languageOfFile(path: string): StreamParser<unknown> | null {
  const extension = /\.([^.]*)$/.exec(path)?.[1]?.toLowerCase();

  return lookUp(LANGUAGES, extension) ?? null;
}
