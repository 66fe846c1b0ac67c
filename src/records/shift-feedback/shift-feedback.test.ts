import { startServices } from '@testing/start-services';
import { CHICAGO } from '@testing/zones';
import { assert, expect, test } from 'vitest';

test("the form's copy is valid with a reason and a shift's id, and is saved as ordinary feedback", async () => {
  const { store, demo } = await startServices();
  const shift = demo.db.get('time-cards', 1).one('tender-job-schedule-shift');
  const [reason] = await store.query('shift-feedback.form.shift-feedback-reason', {});
  assert(reason && shift);

  const draft = store.create('shift-feedback.form.shift-feedback', { tenderJobScheduleShiftId: shift.id });
  expect(draft.validations.isValid).toBe(false);

  draft.chooseReason(reason);
  expect(draft.validations.isValid).toBe(true);
  await draft.save();

  const feedback = await store.find('shift-feedback', draft.id, {
    include: 'tender-job-schedule-shift.tender.buyer',
  });
  expect([feedback.reasonId, feedback.rating]).toEqual([reason.id, reason.defaultRating]);
  expect(feedback.branch?.id).toBe(shift.one('tender.buyer')?.id);
});

test('feedback rates a shift from 1 to 5', async () => {
  const { store } = await startServices();
  const tenderJobScheduleShift = store.create('tender-job-schedule-shift', {
    startAt: new Date('2024-03-05T05:00Z'),
    timeZoneId: CHICAGO,
  });
  const rated = [0, 4, 5, 6].map((rating) =>
    store.create('shift-feedback', { tenderJobScheduleShift, rating }),
  );

  expect(rated.map(({ validations }) => validations.isValid)).toEqual([false, true, true, false]);
  expect(rated.slice(1, 3).map(({ feedbackType }) => feedbackType)).toEqual(['negative', 'positive']);
  expect(rated[0]?.shiftStartAtDay).toBe('04-03-2024');
});
