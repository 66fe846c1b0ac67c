import { fireEvent, screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const GLOSSARY = '/about/glossary-terms';

/** Nothing but three terms: "apron" and "Zinc" are explained and read aloud, and "Mat" is neither. */
function start(as: 'admin' | 'planner') {
  return startApp({
    as,
    at: GLOSSARY,
    prepare({ db }) {
      for (const term of db.all('glossary-terms')) term.remove();
      db.add('glossary-terms', { term: 'apron', definition: 'The edge of a mat.', '_is-read-aloud': true });
      db.add('glossary-terms', { term: 'Mat', 'definition-suggestions': ['A layer of asphalt.', 'A rug.'] });
      db.add('glossary-terms', { term: 'Zinc', definition: 'A metal.', '_is-read-aloud': true });
    },
  });
}

const button = (name: string) => screen.findByRole('button', { name });

async function names(): Promise<(string | null)[]> {
  const list = await screen.findByRole('list', { name: 'Glossary terms' });
  return within(list)
    .getAllByRole('button', { pressed: false })
    .map((row) => row.textContent);
}

test('readers see the explained terms, and a search of three letters finds the others too', async () => {
  const { user, demo } = await start('planner');
  expect(await names()).toEqual(['Zinc', 'apron']);
  expect(screen.queryByRole('button', { name: 'New Term' })).toBeNull();

  await user.type(screen.getByRole('searchbox', { name: 'Search' }), 'mat');
  await waitFor(async () => expect(await names()).toEqual(expect.arrayContaining(['Mat', 'apron'])));
  expect(demo.requests.at(-1)?.address).toContain('mat|0.7');
});

test('all recordings play in turn, and then the last term closes', async () => {
  const { user } = await start('admin');

  await user.click(await button('Play All'));
  fireEvent.ended(await screen.findByLabelText('Zinc, read aloud'));
  fireEvent.ended(await screen.findByLabelText('apron, read aloud'));

  await button('Play All');
  expect(screen.queryByLabelText(/read aloud/)).toBeNull();
});

test('a term needs its name to be saved', async () => {
  const { user, demo } = await start('admin');

  await user.click(await button('New Term'));
  await user.click(await button('Create'));
  expect(demo.requests.filter(({ method }) => method === 'POST')).toEqual([]);

  await user.type(screen.getByRole('textbox', { name: 'Term' }), 'Binder{Enter}');
  await waitFor(() => expect(demo.db.where('glossary-terms', { term: 'Binder' })).toHaveLength(1));
});

test('an administrator defines a term with one of the suggested definitions', async () => {
  const { user, demo } = await start('admin');

  await user.click(await button('Mat'));
  await user.click(await button('Edit Mat'));
  await user.click(await button('Take "A layer of asphalt."'));
  await user.click(await button('Update'));

  await screen.findByText('A layer of asphalt.');
  expect(demo.db.where('glossary-terms', { definition: 'A layer of asphalt.' })).toHaveLength(1);
});
