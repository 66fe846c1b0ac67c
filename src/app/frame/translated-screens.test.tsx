import type { DemoUser } from '@demo/demo-users';
import { Translator } from '@platform/translation/translator';
import { act, screen } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const NAMES = {
  users: 'name',
  truckers: 'company-name',
  customers: 'company-name',
  'job-production-plans': 'job-name',
  'job-sites': 'name',
  'material-sites': 'name',
  'material-types': 'display-name',
};

async function textsSentFor(as: DemoUser, addresses: readonly string[]) {
  const sent: string[] = [];

  class Listener extends Translator {
    override async translateAll(texts: readonly string[]): Promise<string[]> {
      sent.push(...texts);
      return texts.map(() => '');
    }
  }

  const { demo, visit, networkIdle } = await startApp({
    as,
    prepare({ db }) {
      const language = db.where('languages', { code: 'es' })[0]?.id;
      for (const user of db.all('users')) db.add('user-languages', { user, language, 'is-default': true });
    },
    provide: (app) => app.provide(Translator, () => new Listener(app)),
  });

  for (const address of addresses) {
    await visit(address);
    await act(networkIdle);
  }
  return { sent, demo };
}

test("all screens of a driver are translated, but nobody's name and no place in them", async () => {
  const profile = ['', '/calendar', '/shifts', '/memberships', '/feedback'].map(
    (page) => `/browse/users/me${page}`,
  );
  const { sent, demo } = await textsSentFor('driver', ['/now', ...profile]);

  expect(sent).toEqual(expect.arrayContaining(['My Calendar', 'Acknowledge', 'Driver Report Card']));

  const names = Object.entries(NAMES).flatMap(([type, key]) => demo.db.all(type).map((row) => row.text(key)));
  expect(sent.filter((text) => names.some((name) => name && text.includes(name)))).toEqual([]);
});

test('the office reads its screens as its companies word them', async () => {
  const { sent } = await textsSentFor('planner', ['/browse/users/me']);

  expect(screen.getByText('Email address')).toBeVisible();
  expect(sent).toContain('Home');
  expect(sent).not.toContain('Email address');
});
