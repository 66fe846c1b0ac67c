import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';

export const checkIns = resource('service-events', {
  required: ['tender-job-schedule-shift', 'kind', 'occurred-at'],
  validate(event) {
    const isTwin = (other: typeof event) => other !== event && other.text('kind') === event.text('kind');

    if (event.many('tender-job-schedule-shift.service-events').some(isTwin))
      throw invalid({ kind: 'has already been recorded for this shift' });
  },
});

export const arrivalEstimates = resource('expected-time-of-arrivals', {
  required: ['tender-job-schedule-shift'],
  validate(estimate) {
    if (!estimate.get('expected-at') && !estimate.flag('unsure'))
      throw invalid({ 'expected-at': "can't be blank" });
  },
});
