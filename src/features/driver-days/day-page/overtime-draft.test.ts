import { spawn } from '@core/tasks/spawn';
import { Store } from '@data/store/store';
import { startSession } from '@testing/start-session';
import { assert, expect, test } from 'vitest';
import { OvertimeDraft } from './overtime-draft';

async function startDraft() {
  const { app, demo } = await startSession({ as: 'planner' });
  const [row, earlierRow] = demo.db.where('time-cards', { status: 'editing' });
  assert(row && earlierRow);
  const find = ({ id }: typeof row) =>
    app.use(Store).find('time-card', id, { include: 'service-type-unit-of-measure-quantities' });
  const draft = new OvertimeDraft(app, { cards: [await find(earlierRow), await find(row)], hours: 2 });

  return {
    demo,
    row,
    earlierRow,
    draft,
    save: () => spawn(app, () => draft.save()).then(() => 'saved', String),
  };
}

test('overtime that a colleague has entered meanwhile is replaced only knowingly, and never billed twice', async () => {
  const { demo, row, save } = await startDraft();
  const { db } = demo;
  const unit = db
    .all('service-type-unit-of-measures')
    .find(
      (each) =>
        each.one('service-type')?.text('name') === 'Transportation' &&
        each.one('unit-of-measure')?.text('name') === 'Overtime Hour',
    );
  assert(unit);

  const theirs = db.add('service-type-unit-of-measure-quantities', {
    quantifies: `TimeCard|${row.id}`,
    'service-type-unit-of-measure': unit,
    'explicit-quantity': 1,
    quantity: 1,
  });
  demo.namesOnlyIncluded = true;
  expect(await save()).toContain('Somebody else has entered overtime');
  expect(await save()).toBe('saved');

  const lines = row.many('service-type-unit-of-measure-quantities');
  const overtime = lines.filter((line) => line.one('service-type-unit-of-measure') === unit);
  expect(overtime).toEqual([theirs]);
  expect(theirs.number('explicit-quantity')).toBe(2);
});

test('a card that a colleague has approved meanwhile gets no overtime, and the other card still gets its own', async () => {
  const { row, earlierRow, draft, save } = await startDraft();
  const linesOf = (card: typeof row) => card.many('service-type-unit-of-measure-quantities');
  const [lines, earlierLines] = [linesOf(row), linesOf(earlierRow)];
  earlierRow.set({ status: 'approved' });

  draft.split(true);
  expect(await save()).toContain('was approved meanwhile');
  expect(linesOf(row)).toEqual(lines);

  draft.split(false);
  expect(await save()).toBe('saved');
  expect(linesOf(row)).toHaveLength(lines.length + 1);
  expect(linesOf(earlierRow)).toEqual(earlierLines);
});
