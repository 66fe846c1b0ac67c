import type { ReactNode } from 'react';

// A digit comes after a hyphen. Longer ones may have to break, or they would stick out of a narrow column.
// A stroke before it goes with it, so that "Elm Street | 26-102" leaves none at the end of a line.
const HYPHENATED_NUMBER = /((?:\| |\b)(?=[\w-]*-\w*\d)\w[\w-]{2,15})(?![\w-])/;

/** Anybody may have written a text that is shown here. A longer one than this is no name, and would take long to look through. */
const LONGEST_TEXT = 500;

/** Browsers break a line after a hyphen. Here "26-102" stays whole, as the job or machine number that it is. */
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
