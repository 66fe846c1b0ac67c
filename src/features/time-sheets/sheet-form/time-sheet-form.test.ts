import { assign } from '@core/reactive/assign';
import { spawn } from '@core/tasks/spawn';
import { Store } from '@data/store/store';
import type { Row } from '@demo/database/row';
import { addHours } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';
import { startSession } from '@testing/start-session';
import { FormController } from '@ui/forms/form-controller';
import { assert, expect, test } from 'vitest';
import { type LineItemValues, TimeSheetLineItemForm } from './line-item-form';
import { canChangeNoShow, markAsNoShow } from './no-show-rules';
import { openTimeSheetForm } from './open-time-sheet-form';
import { splitAroundJobSiteTimes } from './split-line-items';
import { TimeSheetForm } from './time-sheet-form';

const at = (time: string) => new Date(`2030-05-14T${time}:00Z`);
const clockOf = (time: Maybe<Date>) => time?.toISOString().slice(11, 16);
const spansOf = (items: readonly LineItemValues[]) =>
  items.map(({ startAt, endAt }) => `${clockOf(startAt)}-${clockOf(endAt)}`);

function span(text: string, values: LineItemValues = {}): LineItemValues {
  const [start = '', end = ''] = text.split('-');

  return { startAt: at(start), endAt: at(end), ...values };
}

/** The form of an operator's sheet that holds these line items. */
async function startForm(...spans: string[]) {
  const { app, store, demo } = await startSession();
  const { db } = demo;
  const machine = db
    .all('equipment-requirements')
    .find((row) => row.one('labor-requirement') && !row.one('labor-requirement.time-sheet'));
  const subjectId = machine?.one('labor-requirement')?.id ?? '';
  const row = db.add('time-sheets', { subject: db.get('labor-requirements', subjectId), status: 'editing' });

  for (const { startAt, endAt } of spans.map((text) => span(text)))
    db.add('time-sheet-line-items', {
      'time-sheet': row,
      'start-at': startAt?.toISOString(),
      'end-at': endAt?.toISOString(),
    });

  await store.find('labor-requirement', subjectId, { include: 'equipment-requirements' });
  const options = {
    timeSheet: await store.find('time-sheet', row.id),
    subjectId,
    subjectModelName: 'labor-requirement',
    startAt: at('08:00'),
    endAt: at('16:00'),
  };
  const form = await spawn(store, () => openTimeSheetForm(app, options));
  const stored = (sheet = row) =>
    sheet
      .many('time-sheet-line-items')
      .map((item) => ['start-at', 'end-at'].map((key) => clockOf(new Date(item.text(key)))).join('-'))
      .toSorted();

  return { app, store, demo, form, options, row, stored, machine };
}

test.each([
  ['over the start', '09:00-12:00', ['08:00-10:00', '14:00-15:00'], ['09:00-10:00', '10:00-12:00'], [0, 30]],
  [
    'wholly inside, loaded out of order',
    '08:00-16:00',
    ['13:00-14:00', '09:00-10:00'],
    ['08:00-09:00', '09:00-10:00', '10:00-13:00', '13:00-14:00', '14:00-16:00'],
    [0, 0, 30, 0, 0],
  ],
  ['only touching', '09:00-12:00', ['08:00-09:00', '12:00-13:00'], ['09:00-12:00'], [30]],
  ['side by side', '10:00-12:00', ['10:00-11:00', '11:00-12:00'], ['10:00-12:00'], [30]],
])(
  'a split around job-site times %s counts no time and no break twice',
  (_case, item, times, spans, breaks) => {
    const result = splitAroundJobSiteTimes(
      [span(item, { breakMinutes: 30 })],
      times.map((time) => span(time)),
      '7',
    ).map(({ values }) => values);

    expect(spansOf(result)).toEqual(spans);
    expect(result.map(({ breakMinutes }) => breakMinutes ?? 0)).toEqual(breaks);
  },
);

test('the parts around a job-site time stay on the plan and the cost item of their line item', () => {
  const charged = { explicitJobProductionPlanId: '4', projectCostClassificationId: '9' };
  const result = splitAroundJobSiteTimes([span('08:00-12:00', charged)], [span('09:00-10:00')], '7');

  expect(
    result.map(({ values }) => [values.explicitJobProductionPlanId, values.projectCostClassificationId]),
  ).toEqual([
    ['4', '9'],
    [undefined, undefined],
    ['4', '9'],
  ]);
});

test('line items that both move later are saved without ever overlapping, and are no unsaved work then', async () => {
  const { form, stored } = await startForm('08:00-10:00', '10:00-12:00');

  for (const item of form.lineItems)
    assign(item, { startAt: addHours(item.startAt ?? 0, 2), endAt: addHours(item.endAt ?? 0, 2) });
  expect(form.hasChanges).toBe(true);
  await form.save();

  expect(stored()).toEqual(['10:00-12:00', '12:00-14:00']);
  expect(form.hasChanges).toBe(false);
});

test('a refused deletion fails the save, and the next save deletes the replaced item and doubles nothing', async () => {
  const { app, form, demo, stored } = await startForm('08:00-12:00');

  form.splitAround(
    [app.use(Store).create('job-site-time', { startAt: at('09:00'), endAt: at('10:00') })],
    null,
  );
  form.addLineItem(1);
  demo.faults.add({
    method: 'DELETE',
    path: '/v1/time-sheet-line-items',
    status: 422,
    detail: 'Locked',
    times: 1,
  });

  await expect(form.save()).rejects.toThrow('Locked');
  expect(stored()).toEqual(['08:00-12:00', '12:00-13:00']);

  await form.save();
  expect(stored()).toEqual(['08:00-09:00', '09:00-10:00', '10:00-12:00', '12:00-13:00']);
  expect(form.hasChanges).toBe(false);
});

test('a line item that is removed during a save, even while it is being created, is gone after the next save', async () => {
  const { form, demo, stored } = await startForm('08:00-10:00', '10:00-12:00');
  const [first, second] = form.lineItems as [TimeSheetLineItemForm, TimeSheetLineItemForm];
  const added = form.addLineItem(1);

  form.removeLineItem(first);
  const releases = {
    DELETE: demo.faults.hold({ method: 'DELETE' }),
    POST: demo.faults.hold({ method: 'POST' }),
  };
  const saving = form.save();
  for (const [method, item] of [['DELETE', second] as const, ['POST', added] as const]) {
    await expect.poll(() => demo.requests.at(-1)?.method).toBe(method);
    form.removeLineItem(item);
    releases[method]();
  }
  await saving;
  await form.save();

  expect(stored()).toEqual([]);
});

test('the allocation follows the cost codes as they are at the save, and goes with the last of them', async () => {
  const { form, demo, row } = await startForm('00:00-03:00', '03:00-05:00', '05:00-10:00');
  const setCodes = (...ids: (string | null)[]) =>
    form.lineItems.forEach((item, index) => (item.costCodeId = ids[index] ?? null));

  setCodes('1');
  expect(form.validations.isValid).toBe(false);

  setCodes('1', '2', '1');
  demo.faults.add({
    method: 'POST',
    path: '/v1/time-sheet-cost-code-allocations',
    status: 422,
    detail: 'Closed',
    times: 1,
  });
  await expect(form.save()).rejects.toThrow('Closed');
  await form.save();
  expect(row.one('time-sheet-cost-code-allocation')?.get('details')).toMatchObject([
    { cost_code_id: 1, percentage: 0.8 },
    { cost_code_id: 2, percentage: 0.2 },
  ]);

  setCodes();
  await form.save();
  expect(row.one('time-sheet-cost-code-allocation')).toBeUndefined();
});

test.each([null, '1'])(
  'the allocation also covers the hours that a colleague has entered meanwhile (code before: %s)',
  async (codeBefore) => {
    const { app, form: sheet, demo, row } = await startForm('08:00-10:00');
    const form = new FormController(app, { model: sheet, submit: () => sheet.save() });
    const saveWith = (costCodeId: string | null) => {
      assign(sheet, { notes: `Code ${costCodeId}` });
      for (const item of sheet.lineItems) assign(item, { costCodeId });
      return form.submitTask.perform();
    };
    form.setUp();
    await saveWith(codeBefore);

    const span = { 'start-at': at('12:00').toISOString(), 'end-at': at('15:00').toISOString() };
    demo.db.add('time-sheet-line-items', { 'time-sheet': row, 'cost-code': '3', ...span });
    const type = 'time-sheet-cost-code-allocation';
    const allocation = row.one(type) ?? demo.db.add(`${type}s`, { 'time-sheet': row });
    allocation.set({ details: [{ cost_code_id: 3, percentage: 1 }] });

    expect(await saveWith('2')).toBe(true);
    expect(demo.db.where(`${type}s`, { 'time-sheet': row })).toEqual([allocation]);
    expect(allocation.get('details')).toMatchObject([
      { cost_code_id: 2, percentage: 0.4 },
      { cost_code_id: 3, percentage: 0.6 },
    ]);
  },
);

test("an operator's corrected hours replace those on the machine's sheet, until that is approved", async () => {
  const { app, store, form, options, machine, stored } = await startForm();
  const saveUntil = async (sheet: typeof form, end: string) => {
    for (const item of sheet.lineItems)
      assign(item, { endAt: at(end), costCodeId: '2', autoCreatedEquipmentTimeSheet: true });
    await sheet.save();
  };

  await saveUntil(form, '15:00');
  await saveUntil(form, '16:00');
  const corrected = await spawn(store, () => openTimeSheetForm(app, options));
  const [item] = corrected.lineItems;
  expect(item?.mayLeaveMachineCopy).toBe(false);
  item?.setDuration(60);
  expect(item?.mayLeaveMachineCopy).toBe(true);
  await saveUntil(corrected, '17:00');
  expect(item?.mayLeaveMachineCopy).toBe(false);

  expect(stored()).toEqual(['08:00-17:00']);
  expect(machine?.many('time-sheet').map(stored)).toEqual([['08:00-17:00']]);
  expect(machine?.one('time-sheet.time-sheet-cost-code-allocation')?.get('details')).toMatchObject([
    { cost_code_id: 2, percentage: 1 },
  ]);
  expect(app.use(Store).peek('crew-requirement', machine?.id)?.timeSheet?.endAt).toEqual(at('17:00'));

  // The foreman has corrected the machine's hours.
  machine?.one('time-sheet.time-sheet-line-items')?.set({ 'end-at': at('16:30').toISOString() });
  await expect(saveUntil(form, '17:30')).rejects.toThrow('has other hours for this time, so these');
  await form.save();
  expect(machine?.many('time-sheet').map(stored)).toEqual([['08:00-16:30']]);

  machine?.one('time-sheet')?.set({ status: 'approved' });
  const late = await spawn(store, () => openTimeSheetForm(app, options));
  await expect(saveUntil(late, '18:00')).rejects.toThrow('not added');
  expect(late.hasChanges).toBe(false);
  expect([stored(), machine?.many('time-sheet').flatMap(stored)]).toEqual([['08:00-18:00'], ['08:00-16:30']]);
});

test("a machine's proposed hours give way to those of its operators, also if they are at another time", async () => {
  const { app, demo, form, machine, stored } = await startForm();
  const own = await spawn(app.use(Store), () =>
    openTimeSheetForm(app, {
      subjectId: machine?.id,
      subjectModelName: 'equipment-requirement',
      startAt: at('16:00'),
      endAt: at('17:00'),
    }),
  );
  const [item = form.addLineItem(8)] = form.lineItems;

  // Two operators' sheets are saved together. For eight hours, both were on the machine.
  const other = form.addLineItem(1);
  assign(other, { startAt: at('07:00'), endAt: at('08:00'), equipmentRequirementId: machine?.id });
  const shared = form.addLineItem(8);
  assign(shared, { startAt: at('08:00'), endAt: at('16:00'), equipmentRequirementId: machine?.id });
  item.breakMinutes = 30;
  const sheets = [form.timeSheet, demo.db.add('time-sheets', { status: 'editing' })];
  await Promise.all(
    [item, other, shared].map((each) => {
      each.autoCreatedEquipmentTimeSheet = true;
      return spawn(app.use(Store), () => each.saveTo(sheets[each === item ? 0 : 1]?.id ?? ''));
    }),
  );
  expect(shared.serverErrors).toEqual([]);
  await expect(own.save()).rejects.toThrow('This time sheet has been entered meanwhile');
  await own.save();

  expect(machine?.many('time-sheet').map(stored)).toEqual([['07:00-08:00', '08:00-16:00']]);
  const copies = machine?.many('time-sheet.time-sheet-line-items') ?? [];
  expect(copies.map((copy) => copy.number('break-minutes'))).toContain(30);
});

/** A form that proposes hours for somebody without a time sheet. */
async function startNewForm() {
  const { app, store, demo } = await startSession();
  const subject = demo.db.all('labor-requirements').find((row) => !row.one('time-sheet')) as Row;
  const form = await spawn(store, () =>
    openTimeSheetForm(app, {
      subjectId: subject.id,
      subjectModelName: 'crew-requirement',
      startAt: at('08:00'),
      endAt: at('16:00'),
    }),
  );

  return { demo, subject, form };
}

test.each([
  ['a proposal gives way to them', undefined, false, ['08:00-16:00']],
  ['an entry stays beside them', 'Paving', false, ['08:00-16:00', '08:00-16:00']],
  ['so does one whose first save was refused', 'Paving', true, ['08:00-16:00', '08:00-16:00']],
])(
  'hours that a colleague has entered meanwhile make no second sheet: %s',
  async (_case, description, isRefusedFirst, shown) => {
    const { demo, subject, form } = await startNewForm();
    for (const item of form.lineItems) if (description) assign(item, { description });

    if (isRefusedFirst) {
      demo.faults.add({ method: 'POST', path: '/v1/time-sheets', status: 422, detail: 'Taken', times: 1 });
      await expect(form.save()).rejects.toThrow('Taken');
    }

    const theirs = demo.db.add('time-sheets', { subject, status: 'editing' });
    demo.db.add('time-sheet-line-items', {
      'time-sheet': theirs,
      'start-at': at('08:00').toISOString(),
      'end-at': at('16:00').toISOString(),
      'break-minutes': 30,
    });

    await expect(form.save()).rejects.toThrow('This time sheet has been entered meanwhile');
    expect(spansOf(form.lineItems)).toEqual(shown);

    form.replaceLineItems(form.lineItems.slice(0, 1));
    await form.save();
    expect(demo.db.where('time-sheets', { subject })).toEqual([theirs]);
    expect(theirs.many('time-sheet-line-items').map((item) => item.number('break-minutes'))).toEqual([30]);
  },
);

test('hours that a colleague has entered and approved meanwhile are shown alone, and the entry is refused', async () => {
  const { demo, subject, form } = await startNewForm();
  const theirs = demo.db.add('time-sheets', { subject, status: 'approved' });
  demo.db.add('time-sheet-line-items', {
    'time-sheet': theirs,
    'start-at': at('08:00').toISOString(),
    'end-at': at('12:00').toISOString(),
  });
  for (const item of form.lineItems) assign(item, { description: 'Paving' });

  await expect(form.save()).rejects.toThrow('was approved meanwhile');
  expect(spansOf(form.lineItems)).toEqual(['08:00-12:00']);
});

test('whoever was marked as a no-show meanwhile gets no proposed hours', async () => {
  const { demo, subject, form } = await startNewForm();
  const theirs = demo.db.add('time-sheets', { subject, status: 'editing' });
  demo.db.add('time-sheet-no-shows', { 'time-sheet': theirs });

  await expect(form.save()).rejects.toThrow('This time sheet has been entered meanwhile');
  await form.save();
  expect(theirs.many('time-sheet-line-items')).toEqual([]);
});

test('a no-show removes the hours only once the server has accepted it, and is saved once', async () => {
  const { store, demo, form, row, stored } = await startForm('08:00-10:00');
  const refuseOnce = (method: string, path: RegExp) =>
    demo.faults.add({ method, path, status: 422, detail: 'Refused', times: 1 });
  const mark = () => spawn(store, () => markAsNoShow(form, 'Ill'));

  refuseOnce('POST', /time-sheet-no-shows/);
  await expect(mark()).rejects.toThrow('Refused');
  expect(stored()).toEqual(['08:00-10:00']);

  refuseOnce('DELETE', /time-sheet-line-items/);
  await expect(mark()).rejects.toThrow('Refused');
  await mark();
  expect(stored()).toEqual([]);
  expect(row.many('time-sheet-no-shows')).toHaveLength(1);
});

test('nobody can say that they did not come themselves, nor take that back', async () => {
  const { app, store, demo, form, options, row } = await startForm('08:00-10:00');
  expect(canChangeNoShow(form)).toBe(true);

  const self = demo.db.add('laborers', { user: app.use(SessionUser).userId });
  row.one('subject')?.set({ resource: self });
  await store.find('labor-requirement', options.subjectId, { reload: true });
  expect(canChangeNoShow(form)).toBe(false);
});

test("a driver's new sheet leaves out a shift that was cancelled", async () => {
  const { app, store, demo } = await startSession();
  const shiftsOf = (day: Row) => day.many('tender-job-schedule-shifts');
  const day = demo.db
    .all('trucker-shift-sets')
    .find((row) => shiftsOf(row).some((shift) => shift.many('time-cards').length === 0)) as Row;
  const cancelled = shiftsOf(day).find((shift) => shift.many('time-cards').length === 0);
  cancelled?.set({ 'cancelled-at': demo.db.calendar.now });

  await store.find('trucker-shift-set', day.id, { include: 'tender-job-schedule-shifts.time-cards' });
  const form = new TimeSheetForm(app, { subjectId: day.id, subjectModelName: 'trucker-shift-set' });

  expect(form.lineItems).toHaveLength(shiftsOf(day).length - 1);
});

test('hours count as planned if the driver has entered no end, also once they are saved', async () => {
  const { app, store, demo } = await startSession();
  const cardsOf = (row: Row) =>
    row.many('tender-job-schedule-shifts').map((shift) => shift.one('time-cards'));
  const row = demo.db
    .all('trucker-shift-sets')
    .find((each) => !each.one('time-sheet') && cardsOf(each).every((card) => card?.get('end-at'))) as Row;
  const include = 'time-sheet.time-sheet-line-items,tender-job-schedule-shifts.time-cards';

  async function openForm() {
    const { timeSheet } = await store.find('trucker-shift-set', row.id, { include, reload: true });
    return new TimeSheetForm(app, { timeSheet, subjectId: row.id, subjectModelName: 'trucker-shift-set' });
  }
  expect((await openForm()).holdsPlannedHours).toBe(false);

  cardsOf(row)[0]?.set({ 'end-at': null });
  const form = await openForm();
  expect(form.holdsPlannedHours).toBe(true);

  await form.save();
  expect((await openForm()).holdsPlannedHours).toBe(true);
});

test('an end that was entered is there again once a start that had passed it is back', async () => {
  const { form } = await startForm('07:00-15:00');
  const [item] = form.lineItems;

  for (const [start, span] of [
    [at('19:00'), '19:00-03:00'],
    [at('07:30'), '07:30-15:00'],
    // The end is now on the next day too, so a later start does not move it.
    [addHours(at('07:30'), 24), '07:30-15:00'],
    [addHours(at('09:00'), 24), '09:00-15:00'],
    [addHours(at('21:00'), 24), '21:00-03:00'],
    [addHours(at('09:00'), 24), '09:00-15:00'],
    [at('08:00'), '08:00-15:00'],
  ] as const) {
    item?.setStartAt(start);
    expect(spansOf(form.lineItems)).toEqual([span]);
  }
});

test('moving a start past the end, or copying to another day, keeps the duration', async () => {
  const { app, form } = await startForm('07:00-15:00');

  form.lineItems[0]?.setStartAt(at('16:00'));
  expect(spansOf(form.lineItems)).toEqual(['16:00-00:00']);

  const [copy] = form.cloneLineItems(new TimeSheetForm(app, { startAt: addHours(at('08:30'), 24) }));

  expect(copy?.startAt).toEqual(addHours(at('16:30'), 24));
  expect(copy?.minutes).toBe(480);
  expect(copy?.isNew).toBe(true);
});

test('a typed duration of 8.33 hours ends on a whole minute', async () => {
  const { form } = await startForm('07:00-15:00');

  form.lineItems[0]?.setDuration(8.33 * 60);
  expect(form.lineItems[0]?.endAt).toEqual(at('15:20'));
});

test('planned hours that were corrected are planned no more, also once they are saved', async () => {
  const { app, form } = await startForm('07:00-15:00');
  const saved = form.lineItems[0]?.timeSheetLineItem;
  assert(saved);
  const item = new TimeSheetLineItemForm(app, {
    values: saved,
    timeSheetLineItem: saved,
    timeZoneId: form.timeZoneId,
    isPlanned: true,
  });
  expect(item.holdsPlannedHours).toBe(true);

  item.setDuration(420);
  await spawn(app.use(Store), () => item.saveTo(saved.timeSheetId ?? ''));
  expect(clockOf(saved.endAt)).toBe('14:00');
  expect(item.holdsPlannedHours).toBe(false);
});

test('hours are not saved for somebody who has replaced their owner while the form was open', async () => {
  const { app, store, demo, options, row } = await startForm();
  const place = demo.db.get('labor-requirements', options.subjectId);
  const [owner, other] = [place.one('resource'), demo.db.add('laborers', { nickname: 'Walt' })];
  row.remove();
  const form = new TimeSheetForm(app, { ...options, timeSheet: undefined });

  place.set({ resource: other });
  for (const save of [() => form.save(), () => spawn(store, () => markAsNoShow(form, 'Sick'))])
    await expect(save()).rejects.toThrow('Walt has this position now');
  expect(place.one('time-sheet')).toBeUndefined();

  place.set({ resource: owner });
  await form.save();
  expect(place.one('time-sheet')).toBeDefined();
});
