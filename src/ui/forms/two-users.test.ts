// Two planners edit the same record, each in their own form. Their connections lose responses, and polls show each of them the
// other's changes.
import { belongsTo, hasMany, number, set, string } from '@core/store/fields';
import { NewRecordSender } from '@data/persistence/new-record-sender';
import { saveValues } from '@data/persistence/save-values';
import { record } from '@data/records/record';
import type { OutgoingResource, WireResource } from '@data/server/document';
import { Clock } from '@platform/clock/clock';
import { settled } from '@testing/platform-app';
import { PROPERTY_RUNS } from '@testing/property-runs';
import * as sampleRecords from '@testing/sample-records';
import { type ScriptedRequest, scriptedStore } from '@testing/scripted-store';
import fc from 'fast-check';
import { observable } from 'mobx';
import { assert, expect, test } from 'vitest';
import { Changes } from './changes';
import { FormController } from './form-controller';

class Worksheet extends record('worksheet', {
  title: string,
  tons: number,
  minutes: string,
  author: belongsTo('author'),
  tags: set<string>(),
  readers: hasMany('author'),
}) {}

declare module '@core/store/record-types' {
  interface RecordTypes {
    worksheet: Worksheet;
  }
}

/** The values in the form. Tags of both planners are merged. For all other fields, the last choice wins. */
interface Values {
  title: string | null;
  tons: number | null;
  minutes: string | null;
  authorId: string | null;
  tags: readonly string[];
}

interface Entered extends Values {
  /** The same tags as records, if they are stored as links. */
  readers?: readonly sampleRecords.Author[];
}

type Field = Exclude<keyof Values, 'tags'>;

const CHOICES: { [Name in Field]: (step: number) => Values[Name] } = {
  title: (step) => `Title ${step}`,
  tons: (step) => 100 + step,
  minutes: (step) => `Rain after three.\nLine ${step}`,
  authorId: (step) => String(100 + step),
};

const FIELDS = Object.keys(CHOICES) as Field[];

/** Where the tags are stored: in an attribute, or as links to records. */
type Place = 'tags' | 'readers';

function valuesOf(sheet: Worksheet, place: Place): Values {
  const { title = null, tons = null, minutes = null, authorId } = sheet;
  return { title, tons, minutes, authorId, tags: place === 'tags' ? sheet.tags : sheet.idsOf('readers') };
}

class Company {
  now = Date.now();

  constructor(readonly place: Place) {}

  held: Values = {
    title: 'Roads',
    tons: 7,
    minutes: 'Cones are short.\nBring more.',
    authorId: '5',
    tags: ['a'],
  };

  /** Returns only the fields that the request asks for, as a server does. */
  resource(line: string): WireResource {
    const asked = /fields\[worksheets\]=([^&]*)/.exec(line)?.[1]?.split(',');
    const { authorId, tags, ...others } = this.held;
    const attributes = this.place === 'tags' ? { ...others, tags } : others;
    const isAsked = (name: string) => !asked || asked.includes(name);

    return {
      type: 'worksheets',
      id: '1',
      attributes: Object.fromEntries(Object.entries(attributes).filter(([name]) => isAsked(name))),
      relationships: {
        ...(isAsked('author') && { author: { data: authorId ? { type: 'authors', id: authorId } : null } }),
        ...(isAsked('readers') &&
          this.place === 'readers' && { readers: { data: tags.map((id) => ({ type: 'authors', id })) } }),
      },
    };
  }
}

function sentIn({ body }: ScriptedRequest): Partial<Values> {
  const { attributes, relationships } = (body as { data: OutgoingResource }).data;
  const author = relationships?.author?.data;
  const readers = relationships?.readers?.data;
  return {
    ...attributes,
    ...(Array.isArray(readers) && { tags: readers.map(({ id }) => id) }),
    ...(author !== undefined && { authorId: author && 'id' in author ? author.id : null }),
  };
}

type Fate = 'served' | 'lost on the way' | 'response lost';

class Planner {
  private readonly scripted = scriptedStore([...Object.values(sampleRecords), Worksheet], {
    readsBeforeSaves: true,
  });
  private readonly sheet: Worksheet;
  private form: FormController<Entered> | undefined;
  private opened: Values;
  /** The fields that were changed in an earlier submit. If the user changes one back to its first value, that is a choice too. */
  private readonly tried = new Set<string>();
  /** All lists of tags that the form has sent. */
  private sentTags: (readonly string[])[] = [];
  /** All values of each field that this planner has seen, chosen or been told. */
  private readonly known = new Map<Field, Set<unknown>>(FIELDS.map((name) => [name, new Set()]));

  constructor(private readonly company: Company) {
    this.scripted.app.use(Clock).now = () => new Date(company.now);
    this.sheet = this.scripted.store.push({ data: company.resource('') }, 'worksheet')[0] as Worksheet;
    this.opened = valuesOf(this.sheet, company.place);
  }

  edit(change: (values: Values) => void): void {
    const form = this.openForm();
    change(form.model);
    Object.assign(form.model, this.stored(form.model.tags));
  }

  /** Chooses the value that is there already, because a poll has shown it. */
  agree(field: Field): void {
    const seen = valuesOf(this.sheet, this.company.place)[field];
    this.known.get(field)?.add(seen);
    this.edit((values) => Object.assign(values, { [field]: seen }));
  }

  close(): void {
    this.form?.destroy();
    this.form = undefined;
  }

  async poll(): Promise<void> {
    const reading = this.sheet.reload().then(undefined, () => {});
    await this.serve('served');
    await reading;
  }

  /** Returns whether the form was saved. */
  async submit(fate: Fate): Promise<boolean> {
    const form = this.openForm();
    for (const name of FIELDS) if (form.model[name] !== this.opened[name]) this.tried.add(name);
    const run = form.submitTask.perform();
    await this.serve(fate);
    const isSaved = await run;

    for (const { detail } of form.serverErrors) {
      const field = FIELDS.find((name) => detail.startsWith(name.replace(/Id$/, '')));
      if (field && detail.includes('Somebody else')) this.known.get(field)?.add(this.company.held[field]);
    }
    if (isSaved) this.close();
    return isSaved;
  }

  private openForm(): FormController<Entered> {
    if (this.form) return this.form;

    this.opened = valuesOf(this.sheet, this.company.place);
    this.tried.clear();
    this.sentTags = [];
    for (const name of FIELDS) this.known.get(name)?.add(this.opened[name]);

    const entered: Entered = { ...this.opened, ...this.stored(this.opened.tags) };
    const model = observable(entered, undefined, { deep: false });
    const changes = new Changes(() => {
      const { tags, readers, ...values } = model;
      return { ...values, ...(readers ? { readers } : { tags }) };
    });
    this.form = new FormController<Entered>(this.scripted.app, {
      model,
      submit: () => saveValues(this.sheet, changes.to(this.sheet)),
    });
    this.form.setUp();
    return this.form;
  }

  private stored(tags: readonly string[]): Pick<Entered, 'readers'> {
    if (this.company.place === 'tags') return {};

    // A form shows only readers that have loaded.
    const ids = [...new Set([...tags, ...this.sheet.idsOf('readers')])];
    const authors = this.scripted.store.push({ data: ids.map((id) => ({ type: 'authors', id })) }, 'author');
    return { readers: authors.filter(({ id }) => tags.includes(id)) };
  }

  private async serve(fate: Fate): Promise<void> {
    await settled();

    for (let request = this.scripted.requests.shift(); request; request = this.scripted.requests.shift()) {
      const sent = request.body ? sentIn(request) : {};
      if (fate !== 'lost on the way' && request.body) this.write(sent);
      if (sent.tags) this.sentTags.push([...this.openForm().model.tags]);
      if (fate === 'lost on the way' || (request.body && fate === 'response lost')) await request.drop();
      else await request.respond({ data: this.company.resource(request.line) });
    }
  }

  private write(sent: Partial<Values>): void {
    for (const name of FIELDS) {
      if (!(name in sent)) continue;
      if (!this.tried.has(name)) expect(sent[name], `${name} was left alone`).not.toBe(this.opened[name]);
      expect([...(this.known.get(name) ?? [])], `${name} is replaced unseen`).toContain(
        this.company.held[name],
      );
      this.known.get(name)?.add(sent[name]);
    }
    Object.assign(this.company.held, sent);
  }

  /** Returns what the server should hold after this submit. */
  meant(before: Values): Values {
    const { model } = this.openForm();
    const chosen = FIELDS.filter((name) => model[name] !== this.opened[name] || this.tried.has(name));
    const values = { ...before, ...Object.fromEntries(chosen.map((name) => [name, model[name]])) };

    const lists = [this.opened.tags, ...this.sentTags];
    const kept = before.tags.filter(
      (tag) => model.tags.includes(tag) || !lists.some((list) => list.includes(tag)),
    );
    const added = model.tags.filter(
      (tag) => !lists.every((list) => list.includes(tag)) && !kept.includes(tag),
    );
    return { ...values, tags: [...kept, ...added] };
  }
}

const steps = fc.array(
  fc.record({
    action: fc.constantFrom(
      'edit',
      'edit',
      'agree',
      'tag',
      'untag',
      'retag',
      'submit',
      'submit',
      'poll',
      'close',
    ),
    planner: fc.constantFrom(0 as const, 1 as const),
    field: fc.constantFrom(...FIELDS),
    fate: fc.constantFrom<Fate>('served', 'served', 'lost on the way', 'response lost'),
  }),
  { maxLength: 40, size: 'max' },
);

test.each<Place>(['tags', 'readers'])(
  'each value is the last that somebody chose knowingly, and each of the %s stands once',
  async (place) => {
    const property = fc.asyncProperty(steps, async (taken) => {
      const company = new Company(place);
      const planners = [new Planner(company), new Planner(company)] as const;
      let expected = structuredClone(company.held);

      const submit = async (planner: Planner, fate: Fate) => {
        const meant = planner.meant(expected);
        const before = JSON.stringify(company.held);
        const isSaved = await planner.submit(fate);

        // If the response was lost, the server may or may not have carried out the request.
        if (isSaved || JSON.stringify(company.held) !== before) expected = meant;
        expect({ ...company.held, tags: company.held.tags.toSorted() }).toEqual({
          ...expected,
          tags: expected.tags.toSorted(),
        });
        return isSaved;
      };

      for (const [index, { action, field, fate, ...step }] of taken.entries()) {
        const planner = planners[step.planner];
        company.now += 60_000;

        if (action === 'edit')
          planner.edit((values) => Object.assign(values, { [field]: CHOICES[field](index) }));
        if (action === 'agree') planner.agree(field);
        if (action === 'tag') planner.edit((values) => (values.tags = [...values.tags, `new ${index}`]));
        if (action === 'untag') planner.edit((values) => (values.tags = values.tags.slice(1)));
        if (action === 'retag')
          planner.edit((values) => (values.tags = [...values.tags.filter((tag) => tag !== 'a'), 'a']));
        if (action === 'submit') await submit(planner, fate);
        if (action === 'poll') await planner.poll();
        if (action === 'close') planner.close();
      }

      // A planner who has been told of the other's change can replace it at the next try.
      for (const planner of planners) {
        company.now += 60_000;
        expect((await submit(planner, 'served')) || (await submit(planner, 'served'))).toBe(true);
        planner.close();
      }
    });

    await fc.assert(property, PROPERTY_RUNS);
  },
  600_000,
);

test('a colleague’s value is replaced by one that was chosen, but not by one that was put back, also where the form’s record had that', async () => {
  const { store, requests } = scriptedStore([...Object.values(sampleRecords), Worksheet]);
  const company = new Company('tags');
  const [sheet] = store.push({ data: company.resource('') }, 'worksheet');
  assert(sheet instanceof Worksheet);

  // The form suggests an author, but the record has another.
  const model = observable({ authorId: '7', title: 'Roads' });
  const changes = new Changes(() => ({ ...model }));
  const form = new FormController(sheet.app, { model, submit: () => saveValues(sheet, changes.to(sheet)) });
  form.setUp();
  Object.assign(company.held, { authorId: '6', title: 'Bridges' });
  store.push({ data: company.resource('') }, 'worksheet');
  Object.assign(model, { authorId: '5', title: 'Tunnels' });
  model.title = 'Roads';

  expect(await form.submitTask.perform()).toBe(false);
  expect(form.serverErrors).toMatchObject([{ detail: expect.stringContaining('author - Somebody else') }]);
  const saved = form.submitTask.perform();
  await settled();
  const author = { data: { type: 'authors', id: '5' } };
  expect(requests[0]?.body).toEqual({ data: { type: 'worksheets', id: '1', relationships: { author } } });
  await requests[0]?.respond({ data: company.resource('') });
  expect(await saved).toBe(true);

  // Now the same form edits the record itself.
  sheet.title = 'Tunnels';
  Object.assign(company.held, { title: 'Harbours' });
  store.push({ data: company.resource('') }, 'worksheet');
  sheet.title = 'Bridges';
  const second = sheet.save();
  await settled();
  expect(requests[1]?.body).not.toHaveProperty('data.attributes.title');
  await requests[1]?.respond({ data: company.resource('') });
  expect((await second).title).toBe('Harbours');
});

interface Sheet {
  id: string;
  title: string;
  makerId: string;
}

test('each form makes one record with its last values, however often it was sent', async () => {
  const attempts = fc.array(
    fc.record({
      planner: fc.constantFrom(0 as const, 1 as const),
      title: fc.constantFrom('Tar', 'Gravel', undefined),
      fate: fc.constantFrom<Fate>('served', 'lost on the way', 'response lost'),
    }),
    { maxLength: 20, size: 'max' },
  );

  const property = fc.asyncProperty(attempts, async (taken) => {
    const held: Sheet[] = [];
    const planners = [new Author('1', held), new Author('2', held)] as const;

    for (const { planner, title, fate } of taken) await planners[planner].submit(fate, title);
    for (const planner of planners) await planner.finish();

    const made = held.map(({ title, makerId }) => `${makerId} ${title}`);
    expect(made.toSorted()).toEqual(planners.flatMap(({ saved }) => saved).toSorted());
  });

  await fc.assert(property, PROPERTY_RUNS);
}, 600_000);

/** Creates worksheets one after another, each in its own form. */
class Author {
  readonly saved: string[] = [];
  private readonly scripted = scriptedStore([...Object.values(sampleRecords), Worksheet]);
  private form: FormController<{ title: string }> | undefined;

  constructor(
    private readonly id: string,
    private readonly held: Sheet[],
  ) {
    this.scripted.app.use(NewRecordSender).userId = id;
  }

  async submit(fate: Fate, title?: string): Promise<void> {
    const { app, store } = this.scripted;
    this.form ??= new FormController<{ title: string }>(app, {
      model: observable({ title: 'Tar' }),
      submit: (values) => saveValues(store.create('worksheet'), values),
    });
    if (title) this.form.model.title = title;

    const run = this.form.submitTask.perform();
    await this.serve(fate);
    if (!(await run)) return;

    this.saved.push(`${this.id} ${this.form.model.title}`);
    this.form = undefined;
  }

  async finish(): Promise<void> {
    if (this.form) await this.submit('served');
    expect(this.form).toBeUndefined();
  }

  private async serve(fate: Fate): Promise<void> {
    const { requests } = this.scripted;
    await settled();

    for (let request = requests.shift(); request; request = requests.shift()) {
      const row = fate === 'lost on the way' ? undefined : this.write(request);
      if (fate === 'lost on the way' || (request.body && fate === 'response lost')) await request.drop();
      else await request.respond({ data: row ? resourceOf(row) : this.held.toReversed().map(resourceOf) });
    }
  }

  private write({ line, body, init }: ScriptedRequest): Sheet | undefined {
    const sent = (body as { data: OutgoingResource } | undefined)?.data.attributes as
      | Partial<Sheet>
      | undefined;
    if (init.method === 'POST')
      this.held.push({ id: String(this.held.length + 1), title: 'Tar', makerId: this.id, ...sent });

    const id = /worksheets\/(\d+)/.exec(line)?.[1] ?? (sent && String(this.held.length));
    const row = this.held.find((each) => each.id === id);
    return row && Object.assign(row, sent);
  }
}

function resourceOf({ id, title, makerId }: Sheet): WireResource {
  const maker = { data: { type: 'users', id: makerId } };
  return { type: 'worksheets', id, attributes: { title }, relationships: { 'created-by': maker } };
}
