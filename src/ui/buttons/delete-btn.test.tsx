import { AppContext } from '@core/services/use-service';
import { act, render, screen } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { press } from '@testing/press';
import { scriptedStore } from '@testing/scripted-store';
import { expect, test, vi } from 'vitest';
import { DeleteBtn } from './delete-btn';

function setUp() {
  const { app, store, requests, nextRequest } = scriptedStore();
  store.push({ data: ['1', '2'].map((id) => ({ type: 'authors', id, attributes: {} })) }, 'author');
  const authors = [...store.peekAll('author')];

  const afterDestroy = vi.fn();
  const { unmount } = render(
    <AppContext value={app}>
      <DeleteBtn model={authors} afterDestroy={afterDestroy} />
    </AppContext>,
  );

  /** Responds to the next request, and returns which request it was. */
  const respond = (body?: unknown, status = 200) =>
    act(async () => {
      const request = await nextRequest();
      await request.respond(body, status);

      return request.line.replace('DELETE https://server.test/v1/', '');
    });

  press('Delete Author');
  press('Confirm Delete');

  return { app, authors, requests, afterDestroy, respond, unmount };
}

test('deletes one after another, and says so even when its row has gone', async () => {
  const { authors, requests, afterDestroy, respond, unmount } = setUp();

  await vi.waitFor(() => expect(requests).toHaveLength(1));
  const first = await respond();
  unmount();
  expect([first, await respond()]).toEqual(['authors/1', 'authors/2']);
  await vi.waitFor(() => expect(afterDestroy).toHaveBeenCalledExactlyOnceWith(authors));
});

test('stops at a refusal, which is shown, and another try deletes only what is left', async () => {
  const { app, authors, afterDestroy, respond } = setUp();

  await respond();
  await respond({ errors: [{ status: '422', detail: 'The book is lent' }] }, 422);
  expect(await screen.findByRole('button', { name: 'Delete Author' })).toBeVisible();
  expect(flashTexts(app)).toEqual(['The book is lent']);
  expect(afterDestroy).not.toHaveBeenCalled();

  press('Delete Author');
  press('Confirm Delete');
  expect(await respond()).toBe('authors/2');
  await vi.waitFor(() => expect(afterDestroy).toHaveBeenCalledExactlyOnceWith(authors));
});
