// Two users change different items of the same list or object. Each has a store of their own.
import { hasMany, json, list, set, string } from '@core/store/fields';
import { eachItemBy, eachKey } from '@core/store/merges';
import { enteredIn } from '@core/tasks/run';
import { settled } from '@testing/platform-app';
import { PROPERTY_RUNS } from '@testing/property-runs';
import * as sampleRecords from '@testing/sample-records';
import { scriptedStore } from '@testing/scripted-store';
import fc from 'fast-check';
import { describe, expect, test } from 'vitest';
import { saveValues } from '../persistence/save-values';
import { record } from '../records/record';
import type { OutgoingResource } from '../server/document';

class Window extends record('shop-window', {
  genres: hasMany('genre'),
  tags: set<string>(),
  shelves: set<{ id: string; length: number }>({ by: 'id' }),
  prices: json<Record<string, number>>({ merge: eachKey }),
  recipe: list<string>(),
  minutes: string,
}) {}

declare module '@core/store/record-types' {
  interface RecordTypes {
    'shop-window': Window;
  }
}

/** How to read and write the names of the items, for each kind of list. */
const KINDS: Record<
  string,
  { read: (window: Window) => string[]; write: (window: Window, parts: string[]) => void }
> = {
  'a to-many': {
    read: (window) => window.idsOf('genres'),
    write: (window, ids) => window.setIdsOf('genres', ids),
  },
  'a set': {
    read: (window) => [...window.tags],
    write: (window, tags) => (window.tags = tags),
  },
  'a list of objects': {
    read: (window) => window.shelves.map(({ id }) => id),
    write: (window, ids) => (window.shelves = ids.map((id) => ({ id, length: 1 }))),
  },
  'an object': {
    read: (window) => Object.keys(window.prices ?? {}),
    write: (window, names) => (window.prices = Object.fromEntries(names.map((name) => [name, 1]))),
  },
};

const KEPT = 'a';
const FIRST = {
  attributes: {
    tags: [KEPT],
    shelves: [{ id: KEPT, length: 1 }],
    prices: { [KEPT]: 1 },
    recipe: ['sand', 'oil'],
    minutes: 'Cones are short.\nRain after three.',
  },
  relationships: { genres: { data: [{ type: 'genres', id: KEPT }] } },
};

class WindowServer {
  readonly window = { type: 'shop-windows', id: '1', ...structuredClone(FIRST) };

  write({ attributes, relationships }: Partial<OutgoingResource>): void {
    Object.assign(this.window.attributes, attributes);
    Object.assign(this.window.relationships, relationships);
  }
}

interface ServeOptions {
  refuses?: boolean;
  /** The server saves the values, but its response does not arrive. */
  losesResponse?: boolean;
}

class User {
  readonly scripted = scriptedStore([...Object.values(sampleRecords), Window], {
    readsBeforeSaves: true,
  });
  readonly window: Window;

  constructor(private readonly server: WindowServer) {
    const data = structuredClone(server.window);
    this.window = this.scripted.store.push({ data }, 'shop-window')[0] as Window;
  }

  save(): Promise<unknown> {
    return this.window.save().then(undefined, (failure: unknown) => failure);
  }

  /** Opens a form. The returned function submits values, and returns the record or why it was not saved. */
  openForm(): (values: Partial<Window>, options?: ServeOptions) => Promise<unknown> {
    const form = {};
    this.scripted.store.showIn(form);
    return async (values, options) => {
      const saving = enteredIn(form, () => saveValues(this.window, values));
      const result = saving.then(undefined, (failure: unknown) => failure);
      await this.serve(options);
      return result;
    };
  }

  async reload(): Promise<void> {
    const reloading = this.window.reload();
    await this.serve();
    await reloading;
  }

  /** Responds to all requests of this user, also to those that follow. */
  async serve({ refuses, losesResponse }: ServeOptions = {}): Promise<void> {
    await settled();

    for (let request = this.scripted.requests.shift(); request; request = this.scripted.requests.shift()) {
      const body = request.body as { data: OutgoingResource } | undefined;
      if (body && refuses) {
        await request.respond({ errors: [{ detail: 'No' }] }, 422);
      } else {
        if (body) this.server.write(body.data);
        await (body && losesResponse ? request.drop() : request.respond({ data: this.server.window }));
      }
    }
  }
}

const steps = fc.array(
  fc.record({
    action: fc.constantFrom('add', 'add', 'take out', 'save', 'serve', 'serve', 'refuse', 'read'),
    user: fc.constantFrom(0 as const, 1 as const),
    pick: fc.nat(3),
  }),
  { maxLength: 40, size: 'max' },
);

test.each(Object.entries(KINDS))(
  '%s ends up with everything that either user added, and nothing that either took out',
  async (_, { read, write }) => {
    const property = fc.asyncProperty(steps, async (taken) => {
      const server = new WindowServer();
      const users = [new User(server), new User(server)] as const;
      const meant = new Set([KEPT]);
      const saves: Promise<unknown>[] = [];

      for (const [index, { action, pick, ...step }] of taken.entries()) {
        const user = users[step.user];
        const shown = read(user.window);
        const gone = shown[pick];

        if (action === 'add') {
          write(user.window, [...shown, `new ${index}`]);
          meant.add(`new ${index}`);
        }
        if (action === 'take out' && gone !== undefined) {
          write(
            user.window,
            shown.filter((part) => part !== gone),
          );
          meant.delete(gone);
        }
        if (action === 'save') saves.push(user.save());
        if (action === 'read') user.window.reload({ include: 'genres' }).then(undefined, () => {});
        if (action === 'serve' || action === 'refuse') await user.serve({ refuses: action === 'refuse' });
      }

      for (const user of [...users, ...users]) {
        saves.push(user.save());
        await user.serve();
      }
      await Promise.all(saves);
      for (const { window } of users) expect(read(window).toSorted()).toEqual([...meant].toSorted());
    });

    await fc.assert(property, PROPERTY_RUNS);
  },
  600_000,
);

test('two objects of one key are both kept when others have changed', () => {
  const [first, second, other] = [
    { id: 'a', length: 1 },
    { id: 'a', length: 2 },
    { id: 'b', length: 1 },
  ];
  const edited = { id: 'b', length: 3 };
  const theirs = { id: 'c', length: 1 };

  expect(
    eachItemBy('id')([first, second, other], [first, second, edited], [first, second, other, theirs]),
  ).toEqual([first, second, edited, theirs]);
});

test('a to-many that cannot be included is read at its own address', async () => {
  const user = new User(new WindowServer());
  const { requests } = user.scripted;
  user.window.setIdsOf('genres', [KEPT, 'mine']);
  const saving = user.save();

  await settled();
  await requests.shift()?.respond({ errors: [{ detail: 'Unknown include' }] }, 400);
  await requests.shift()?.respond({ data: [KEPT, 'theirs'].map((id) => ({ type: 'genres', id })) });
  const save = requests.shift()?.body as { data: OutgoingResource };

  expect(save.data.relationships.genres).toMatchObject({
    data: [{ id: KEPT }, { id: 'mine' }, { id: 'theirs' }],
  });
  saving.catch(() => {});
});

const refusal = {
  errors: [expect.objectContaining({ detail: expect.stringContaining('Somebody else has changed') })],
};

test.each([
  [
    'shelves',
    [{ id: KEPT, length: 2 }],
    [
      { id: KEPT, length: 3 },
      { id: 'b', length: 1 },
    ],
    [
      { id: KEPT, length: 2 },
      { id: 'b', length: 1 },
    ],
  ],
  ['prices', { [KEPT]: 2 }, { [KEPT]: 3, b: 1 }, { [KEPT]: 2, b: 1 }],
])(
  'a part of the %s that both have changed is replaced only once the user knows of it',
  async (name, mine, theirs, outcome) => {
    const server = new WindowServer();
    const user = new User(server);
    const submit = user.openForm();
    server.write({ attributes: { [name]: theirs } });

    expect(await submit({ [name]: mine })).toEqual(expect.objectContaining(refusal));
    expect(await submit({ [name]: mine })).toBe(user.window);
    expect(server.window.attributes).toHaveProperty(name, outcome);
  },
);

describe.each(['tags', 'genres'] as const)('the %s of a form', (name) => {
  const links = (ids: readonly string[]) => ids.map((id) => ({ type: 'genres', id }));

  function start() {
    const server = new WindowServer();
    const user = new User(server);
    const genresOf = (ids: readonly string[]) => user.scripted.store.push({ data: links(ids) }, 'genre');

    return {
      server,
      user,
      genresOf,
      valuesOf: (ids: readonly string[]) => (name === 'tags' ? { tags: ids } : { genres: genresOf(ids) }),
      stored: () => {
        const { attributes, relationships } = server.window;
        const ids = name === 'tags' ? attributes.tags : relationships.genres.data.map(({ id }) => id);
        return ids.toSorted();
      },
    };
  }

  test('keep what a colleague has added since it was opened, also when it is saved twice', async () => {
    const { server, user, genresOf, valuesOf, stored } = start();
    const submit = user.openForm();

    genresOf(['theirs']);
    server.write({
      attributes: { tags: [KEPT, 'theirs'] },
      relationships: { genres: { data: links([KEPT, 'theirs']) } },
    });
    await submit(valuesOf([KEPT, 'one']));
    expect(stored()).toEqual([KEPT, 'one', 'theirs']);
    await submit(valuesOf([KEPT, 'one', 'two']));
    expect(stored()).toEqual([KEPT, 'one', 'theirs', 'two']);
    await submit(valuesOf([KEPT, 'two']));
    expect(stored()).toEqual([KEPT, 'theirs', 'two']);
  });

  test('lose what it takes back after a lost response, although another form was saved since', async () => {
    const { user, valuesOf, stored } = start();
    const [submit, submitOther] = [user.openForm(), user.openForm()];

    await submit(valuesOf([KEPT, 'one']), { losesResponse: true });
    await submitOther(valuesOf([KEPT, 'two']));
    await submit(valuesOf([KEPT]));
    expect(stored()).toEqual([KEPT, 'two']);
  });
});

describe('a recipe, whose parts mean something only together, and a text of several lines', () => {
  test.each([
    ['recipe', ['sand', 'tar'], ['sand', 'lime']],
    ['minutes', 'Cones are short.\nOrder 40.', 'Cones are short.\nNight work is off.'],
  ] as const)(
    'the %s replace what a colleague has made of them only once the user knows of that',
    async (name, mine, theirs) => {
      const server = new WindowServer();
      const user = new User(server);
      Object.assign(user.window, { [name]: mine });
      server.write({ attributes: { [name]: theirs } });

      const refused = user.save();
      await user.serve();
      expect([await refused, server.window.attributes[name]]).toEqual([
        expect.objectContaining(refusal),
        theirs,
      ]);

      const saved = user.save();
      await user.serve();
      expect([await saved, server.window.attributes[name]]).toEqual([user.window, mine]);
    },
  );

  test.each(['recipe', 'tags'] as const)(
    'and the %s of a form that was opened before the store learned of the change',
    async (name) => {
      const server = new WindowServer();
      const user = new User(server);
      const opened = user.window[name];
      const submit = user.openForm();
      const edited = { [name]: [...opened, 'new'] };
      server.write({ attributes: { [name]: [...opened, 'theirs'] } });
      await user.reload();

      const result = await submit(edited);
      if (name === 'recipe') {
        expect(result).toEqual(expect.objectContaining(refusal));
        expect(user.window.recipe).toEqual([...opened, 'theirs']);
        await submit(edited);
      }
      expect(server.window.attributes[name]).toEqual(
        name === 'recipe' ? [...opened, 'new'] : [...opened, 'new', 'theirs'],
      );
    },
  );

  test('and the text of such a form, whose refused save is not refused again', async () => {
    const server = new WindowServer();
    const user = new User(server);
    const minutes = `${user.window.minutes}\nOrder 40.`;
    const submit = user.openForm();
    server.write({ attributes: { minutes: 'Night work is off.' } });
    await user.reload();

    expect(await submit({ minutes })).toEqual(expect.objectContaining(refusal));
    expect([user.window.minutes, server.window.attributes.minutes]).toEqual([
      'Night work is off.',
      'Night work is off.',
    ]);
    expect(await submit({ minutes })).toBe(user.window);
    expect(server.window.attributes.minutes).toBe('Cones are short.\nRain after three.\nOrder 40.');
  });
});
