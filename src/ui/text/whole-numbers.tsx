import type { ReactNode } from 'react';

// A word with a digit after a hyphen, such as "26-102". Longer words may break, because they would not fit into a narrow column.
// If a "|" stands before the word, it belongs to the match. Otherwise, "Elm Street | 26-102" could leave the "|" at the end of a
// line.
const HYPHENATED_NUMBER = /((?:\| |\b)(?=[\w-]*-\w*\d)\w[\w-]{2,15})(?![\w-])/;

/** Longer texts are left as they are. They are no names, and anybody may have written them. Searching them could take long. */
const LONGEST_TEXT = 500;

/** Keeps numbers such as "26-102" on one line. Browsers would break them after the hyphen. */
export function keepNumbersWhole(text: ReactNode): ReactNode {
  if (typeof text !== 'string' || text.length > LONGEST_TEXT || !HYPHENATED_NUMBER.test(text)) return text;

  // `split` puts the numbers, which the expression captures, at the odd places.
  return (
    <span>
      {text.split(HYPHENATED_NUMBER).map((part, index) =>
        index % 2 === 1 ? (
          <span key={index} translate="no" className="whitespace-nowrap">
            {part}
          </span>
        ) : (
          part
        ),
      )}
    </span>
  );
}
