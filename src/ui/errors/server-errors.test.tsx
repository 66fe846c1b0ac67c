import { ServerError } from '@core/errors/server-error';
import { screen } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { expect, test } from 'vitest';
import { parseServerErrors, type ShowableError } from './parse-server-errors';
import { ServerErrors } from './server-errors';

const batch = (...statuses: string[]) => statuses.map((status) => ({ status, detail: 'No' }));

test.each<[string, ShowableError[], string[]]>([
  [
    'a batch that timed out',
    batch('503', '403', '422'),
    ['Server timeout - No', 'Forbidden - No', 'Server error - No'],
  ],
  ['a refusal', batch('422', '500'), ['No', 'No']],
  [
    'failures, each by itself',
    [new ServerError(batch('500')), new ServerError(batch('422'))],
    ['Server error - No', 'No'],
  ],
  ['a plain failure', [new Error('Broken')], ['Broken']],
])('words %s', (_, errors, lines) => {
  expect(parseServerErrors(errors).map(({ detail }) => detail)).toEqual(lines);
});

test('names record types only when there are several', () => {
  const site = { detail: 'Is locked', modelName: 'job-site' };
  const { rerender } = renderKit(<ServerErrors errors={[site, site]} />);
  expect(screen.getByRole('alert')).not.toHaveTextContent('Job Site');
  expect(screen.getAllByRole('listitem')).toHaveLength(1);

  rerender(<ServerErrors errors={[site, { detail: 'Is gone', modelName: 'trucker' }]} />);
  expect(screen.getByRole('alert')).toHaveTextContent('Job Site: Is locked');
});

test.each([
  ['422', 'job-name - is too long', 'Job name: is too long'],
  ['422', 'job-number - is taken by I-80 - Phase 2', 'Job number: is taken by I-80 - Phase 2'],
  ['422', 'base - The plan is locked', 'The plan is locked'],
  ['409', 'seller-operations-contact - It now reads “Dale”', 'Driver: It now reads “Dale”'],
  ['422', 'Ticket AB-12 - Plant 4 is invoiced', 'Ticket AB-12 - Plant 4 is invoiced'],
  ['403', 'No', 'Forbidden: You do not have the necessary permissions to perform this action. (No)'],
])('shows a %s with "%s" as a sentence', (status, detail, sentence) => {
  renderKit(<ServerErrors errors={[{ status, detail }]} />);

  expect(screen.getByRole('listitem').textContent).toBe(sentence);
});
