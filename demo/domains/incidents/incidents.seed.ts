import { seed } from '@demo/engine/seed';
import { foremenOf } from '../people/members';
import { shiftsSeed } from '../shifts/shifts.seed';
import { settleIncident } from './incidents';

const INCIDENTS = [
  {
    type: 'production-incidents',
    minutes: 35,
    values: { kind: 'plant', description: 'The plant stopped for a jammed slat conveyor.' },
    cause: 'A worn conveyor chain was not replaced',
  },
  {
    type: 'production-incidents',
    minutes: 50,
    values: { kind: 'weather', description: 'Paving paused for a passing shower.' },
  },
  {
    type: 'production-incidents',
    minutes: 40,
    isOfShift: true,
    values: {
      kind: 'trucking',
      'is-down-time': true,
      description: 'Flat tire on the way back to the plant.',
    },
  },
  {
    type: 'safety-incidents',
    minutes: 10,
    values: {
      kind: 'near_miss',
      severity: 'medium',
      natures: ['personal'],
      'did-stop-work': true,
      description: 'A car entered the closed lane behind the roller.',
    },
    cause: 'The taper was too short for the posted speed',
  },
  {
    type: 'production-incidents',
    minutes: 25,
    values: { kind: 'traffic', description: 'Trucks were held at the rail crossing.' },
  },
  {
    type: 'liability-incidents',
    minutes: 15,
    isOfShift: true,
    values: {
      kind: 'damage',
      severity: 'low',
      natures: ['property'],
      'net-impact-dollars': 350,
      description: 'A trailer clipped a mailbox while backing.',
    },
  },
  {
    type: 'production-incidents',
    minutes: 45,
    values: { kind: 'equipment', description: 'The screed would not hold its heat.' },
  },
  {
    type: 'administrative-incidents',
    minutes: 5,
    values: {
      kind: 'planning',
      'net-impact-dollars': 150,
      description: 'The lane closure permit was not on site.',
    },
  },
];

/** Adds an incident to some of the plans that have been at work. */
export const incidentsSeed = seed('incidents', [shiftsSeed], ({ db, calendar }) => {
  const longEnoughAgo = calendar.minutesAfter(-120);
  const plans = db
    .all('job-production-plans')
    .slice(0, 60)
    .filter(
      (plan) =>
        ['approved', 'complete'].includes(plan.text('status')) && plan.text('start-at') < longEnoughAgo,
    );

  for (const [index, { type, minutes, isOfShift, values, cause }] of INCIDENTS.entries()) {
    const plan = plans[index];
    if (!plan) break;

    const shift = plan.one('job-schedule-shifts.accepted-broker-tender-job-schedule-shift');
    const startAt = calendar.minutesAfter(60, plan.text('start-at'));
    const incident = db.add(type, {
      ...values,
      subject: (isOfShift && shift) || plan,
      status: index < 4 ? 'open' : 'closed',
      'start-at': startAt,
      'end-at': calendar.minutesAfter(minutes, startAt),
      'created-at': startAt,
      'created-by': plan.many('customer').flatMap(foremenOf)[0] ?? plan.one('planner'),
      assignee: plan.one('planner'),
    });
    settleIncident(incident);

    if (cause) db.add('root-causes', { incident, title: cause });
  }
});
