import { expect, test } from 'vitest';
import { languageOfFile } from './language-of-file';

test.each([
  ['export.go', 'go'],
  ['lib/Format.JAVA', 'java'],
  ['format.js', 'javascript'],
  ['format.py', 'python'],
  ['notes.txt', undefined],
  ['js', undefined],
])('%s is written in %s', (path, name) => {
  expect(languageOfFile(path)?.name).toBe(name);
});
