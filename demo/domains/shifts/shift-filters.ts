import { resource } from '@demo/engine/resource';

export const shiftFilters = resource('tender-job-schedule-shifts', {
  filters: {
    cancelled: (shift, { isTrue }) => Boolean(shift.get('cancelled-at')) === isTrue,
    'related-tender-status': (shift, { list }) => list.includes(shift.one('tender')?.text('status') ?? ''),
    'shift-starts-after': (shift, { text }) => Date.parse(shift.text('start-at')) >= Date.parse(text),
    'shift-starts-before': (shift, { text }) => Date.parse(shift.text('start-at')) <= Date.parse(text),
  },
});
