import { AppContext } from '@core/services/use-service';
import { act, render } from '@testing-library/react';
import { scriptedStore } from '@testing/scripted-store';
import { observer } from 'mobx-react-lite';
import { expect, test } from 'vitest';
import { useRecord } from './use-record';

const Book = observer(function Book({ id }: { id: string }) {
  return `[${useRecord('book', id)?.id ?? ''}]`;
});

test('fetches a record only if there is an id and the store lacks it', async () => {
  const { app, store, requests, nextRequest } = scriptedStore();
  store.push({ data: { type: 'books', id: '1' } });

  const { container } = render(
    <AppContext value={app}>
      {['1', '2', 'null', ''].map((id) => (
        <Book key={id} id={id} />
      ))}
    </AppContext>,
  );
  expect(container).toHaveTextContent('[1][][][]');

  const request = await act(nextRequest);
  expect(request.line).toBe('GET https://server.test/v1/books/2');
  await act(() => request.respond({ data: { type: 'books', id: '2' } }));

  expect(container).toHaveTextContent('[1][2][][]');
  expect(requests).toEqual([]);
});

test('never returns the record of the previous id', async () => {
  const { app, nextRequest } = scriptedStore();
  const book = (id: string) => (
    <AppContext value={app}>
      <Book id={id} />
    </AppContext>
  );

  const { container, rerender } = render(book('1'));
  await act(async () => (await nextRequest()).respond({ data: { type: 'books', id: '1' } }));
  expect(container).toHaveTextContent('[1]');

  rerender(book('2'));
  await act(nextRequest);
  expect(container).toHaveTextContent('[]');
});
