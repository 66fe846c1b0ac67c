import { FailureReporter } from '@core/tasks/failure-reporter';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { FlashMessages } from '@platform/flash/flash-messages';
import { renderHook, waitFor } from '@testing-library/react';
import { scriptedStore } from '@testing/scripted-store';
import { expect, test, vi } from 'vitest';
import { FormController } from './form-controller';
import { useFormValues } from './use-form-values';

/** A form that saves an author and then one of their books. */
function authorForm() {
  const { app, store, requests, nextRequest } = scriptedStore();
  const model = renderHook(() => useFormValues({ name: 'Elm', title: 'Tar' })).result.current;

  const form = new FormController(app, {
    model,
    *submit({ name, title }): Flow {
      const author = yield* saveValues(store.create('author'), { name });
      yield* saveValues(store.create('book', { author }), { title });
    },
  });

  /** Responds to one request after another, and returns what they asked. */
  async function submit(...responses: (string | [body: object, status?: number])[]) {
    const lines: string[] = [];
    const run = form.submitTask.perform();

    for (const response of responses) {
      const request = await nextRequest();
      const { data } = (request.body ?? {}) as { data?: { attributes: object } };
      lines.push(
        `${request.line.replace('https://server.test/v1/', '')} ${JSON.stringify(data?.attributes)}`,
      );
      await (typeof response === 'string' ? request.drop() : request.respond(...response));
    }

    return { isSaved: await run, lines, rest: requests.length };
  }

  return { app, form, model, store, submit, nextRequest };
}

const author = (name = 'Elm') => ({ data: { type: 'authors', id: '7', attributes: { name } } });
const book = { data: { type: 'books', id: '4', attributes: {} } };
const REFUSAL = { errors: [{ status: '422', detail: 'Taken' }] };

test('a form whose second step was refused goes on with what its first step has created, and with its corrections', async () => {
  const { model, store, submit } = authorForm();
  expect(await submit([author(), 201], [REFUSAL, 422])).toMatchObject({ isSaved: false, rest: 0 });

  model.title = 'Feathers';
  expect((await submit([author()], [REFUSAL, 422])).lines[0]).toBe('GET authors/7 undefined');

  model.name = 'Oak';
  const { isSaved, lines } = await submit([author('Oak')], [book, 201]);
  expect({ isSaved, lines }).toEqual({
    isSaved: true,
    lines: ['PATCH authors/7 {"name":"Oak"}', expect.stringMatching(/^POST books .*"title":"Feathers"/)],
  });
  expect(store.peekAll('author')).toHaveLength(1);

  // The first author is saved, so this submit creates another.
  expect((await submit([author(), 201], [book, 201])).lines[0]).toMatch(/^POST authors/);
});

test('what a colleague has deleted before the second try is created anew', async () => {
  const { submit } = authorForm();
  await submit([author(), 201], [REFUSAL, 422]);

  const { lines } = await submit([{ errors: [{ status: '404' }] }, 404], [author(), 201], [book, 201]);
  expect(lines[1]).toMatch(/^POST authors/);
});

test('a form that leaves out what it has saved already creates the rest, and changes none of those', async () => {
  const { app, store, nextRequest } = scriptedStore();
  const model = renderHook(() => useFormValues({ names: ['Elm', 'Oak'] })).result.current;
  const form = new FormController(app, {
    model,
    *submit(values): Flow {
      for (const name of values.names) {
        yield* saveValues(store.create('author'), { name });
        values.names = values.names.filter((other) => other !== name);
      }
    },
  });

  const first = form.submitTask.perform();
  await (await nextRequest()).respond(author(), 201);
  await (await nextRequest()).respond(REFUSAL, 422);
  expect(await first).toBe(false);

  const second = form.submitTask.perform();
  const request = await nextRequest();
  expect(request.line).toMatch(/^POST .*authors/);
  await request.respond({ data: { type: 'authors', id: '8', attributes: { name: 'Oak' } } }, 201);
  expect(await second).toBe(true);
  expect(store.peekAll('author').map(({ name }) => name)).toEqual(['Elm', 'Oak']);
});

test('what a failed form has created is no reason to leave out an equal one that is asked for elsewhere', async () => {
  const { store, submit, nextRequest } = authorForm();
  await submit([author(), 201], [REFUSAL, 422]);

  const other = saveValues(store.create('author'), { name: 'Elm' });
  const request = await nextRequest();
  expect(request.line).toMatch(/^POST .*authors/);
  await request.respond({ data: { type: 'authors', id: '8', attributes: { name: 'Elm' } } }, 201);
  expect((await other).id).toBe('8');
});

test('who leaves a form whose save got no response is told that it may have been saved', async () => {
  const { app, form, submit } = authorForm();
  form.setUp();
  await submit('lost');
  form.destroy();

  const message = expect.stringMatching(/^Your last save got no response\. It may have been saved/);
  expect(app.use(FlashMessages).queue).toMatchObject([{ message }]);
});

test('a form that finds the record of its lost save itself does not say that it may have been saved', async () => {
  const { app, store, nextRequest } = scriptedStore();
  const form = new FormController(app, {
    model: {},
    *submit(): Flow {
      const authors = yield* store.query('author');
      if (authors.length === 0) yield* saveValues(store.create('author'), { name: 'Elm' });
    },
  });
  form.setUp();

  const first = form.submitTask.perform();
  await (await nextRequest()).respond({ data: [] });
  await (await nextRequest()).drop();
  expect(await first).toBe(false);

  const second = form.submitTask.perform();
  await (await nextRequest()).respond({ data: [author().data] });
  expect(await second).toBe(true);
  form.destroy();
  expect(app.use(FlashMessages).queue).toEqual([]);
});

test('a save that gets no response behind its user is told of once', async () => {
  const { app, form, nextRequest } = authorForm();
  const report = vi.spyOn(app.use(FailureReporter), 'report').mockReturnValue();
  form.setUp();
  form.submitTask.start();
  const request = await nextRequest();
  form.destroy();
  await request.drop();

  await waitFor(() => expect(report).toHaveBeenCalled());
  expect(report.mock.calls).toEqual([[expect.anything(), expect.stringMatching(/^Perhaps not saved/)]]);
  expect(app.use(FlashMessages).queue).toEqual([]);
});

test('who takes a row out of a form after its save got no response is told that it may have been saved', async () => {
  const { app, store, requests, nextRequest } = scriptedStore();
  const model = { names: ['Elm', 'Oak'] };
  const form = new FormController(app, {
    model,
    *submit({ names }): Flow {
      for (const name of names) yield* saveValues(store.create('author'), { name });
    },
  });
  form.setUp();

  const first = form.submitTask.perform();
  await (await nextRequest()).drop();
  expect(await first).toBe(false);

  model.names = [];
  expect(await form.submitTask.perform()).toBe(true);
  expect(requests).toEqual([]);
  form.destroy();
  const message = expect.stringContaining('It may have been saved');
  expect(app.use(FlashMessages).queue).toMatchObject([{ message }]);
});
