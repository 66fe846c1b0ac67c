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

  rerender(<ServerErrors errors={[site, { detail: 'Is gone', modelName: 'trucker' }]} />);
  expect(screen.getByRole('alert')).toHaveTextContent('Job Site: Is locked');
});
