import { expect, it } from 'vitest';
import { areAllMatchesVerified } from './ticket-value-matcher';

const photo = (Confidence: number, ...words: string[]) => ({
  textractionData: { Blocks: words.map((Text) => ({ Text, Confidence })) },
});

it.each([
  ['a figure with a comma and a trailing zero', photo(99, 'A1', '1,234.50'), [1234.5], true],
  ['a unit that clings to the figure', photo(99, 'A1', '12.5T'), [12.5], true],
  ['a confidence of exactly 80', photo(80, 'A1', '12.5'), [12.5], true],
  ['a lower confidence', photo(79, 'A1', '12.5'), [12.5], false],
  ['one wrong digit', photo(99, 'A1', '13.5'), [12.5], false],
  ['a date and a time that begin with the figure', photo(99, 'A1', '12/28/2026', '12:35'), [12], false],
  ['a number in another case', photo(99, 'a1', '12.5'), [12.5], false],
  ['no quantity', photo(99, 'A1'), [], false],
  ['no reading', {}, [12.5], false],
])('judges a ticket with %s', (_, read, quantities, isVerified) => {
  const materialUnitOfMeasureQuantities = quantities.map((quantity) => ({ quantity }));
  expect(
    areAllMatchesVerified({ ticketNumber: 'A1', fileAttachments: [read], materialUnitOfMeasureQuantities }),
  ).toBe(isVerified);
});
