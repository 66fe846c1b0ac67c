import { addLiveTicket } from '@demo/domains/tickets/add-live-ticket';
import type { DemoServer } from '@demo/server/demo-server';
import type { Step } from './press-act';

/** An act that changes several records at once, or depends on values that were worked out from other records. */
export interface Act {
  /** The end of a route's name. */
  screen: string;
  /** The type of the records that it is about. */
  subject: string;
  /** Up to where the user sees what will happen. */
  shown: readonly Step[];
  /** From there to the last "Yes". */
  pressed: readonly Step[];
  /** Brings the company to where the act is offered. */
  prepare?: (demo: DemoServer) => void;
  /** Whether doing it twice does no harm. */
  isRepeatable?: boolean;
}

/** Each truck of today's lineups is turned down by its trucker, and lined up with another one. */
function refuseDispatchedShifts({ db }: DemoServer): void {
  for (const linedUp of db.all('lineup-job-schedule-shifts')) {
    const offer = linedUp.one('job-schedule-shift.accepted-broker-tender-job-schedule-shift');
    if (!offer || !linedUp.one('lineup-dispatch-shift') || offer.one('time-cards')) continue;

    offer.one('tender')?.set({ status: 'rejected' });
    linedUp.set({ trucker: db.all('truckers').find((each) => each !== linedUp.one('trucker')) });
  }
}

/** A supplier has sold something for a job that nobody has planned. */
function sellUnmatched({ db }: DemoServer): void {
  for (const _ of [1, 2]) {
    const ticket = addLiveTicket(db, 'unmatched', {
      'material-supplier': 1,
      'sales-customer': 1,
      'transaction-at': db.calendar.at(0, '06:00'),
    });
    ticket.one('source')?.set({ 'ticket-job-number': '4711', 'raw-data': { units_sold: '10' } });
  }
}

/** On a lineup: each press lets a second go by, for a countdown or for work that takes its time. */
const waitSeconds = (count: number) => Array<string>(count).fill('Explain the choices');

const PLAN_FORM = 'customers.show.job-production-plans.show.edit';

export const ACTS: readonly Act[] = [
  {
    screen: 'customers.show.incidents',
    subject: 'production-incidents',
    shown: ['Select all', 'New status', 'Closed'],
    pressed: ['Change Status'],
  },
  {
    screen: 'customers.show.job-production-plans',
    subject: 'job-production-plans',
    shown: ['More actions', 'Change Several Plans', 'Select all', 'Change to', 'Complete'],
    pressed: [/^Complete \d+ plan/, 'Complete Anyway'],
  },
  {
    screen: 'customers.show.job-production-plans.dunra',
    subject: 'job-production-plans',
    shown: [['First start date', '2026-06-11'], 'Start date', ['Move by', '1'], 'Dry Run'],
    pressed: [/^Apply to/, 'Apply Changes'],
  },
  {
    screen: 'customers.show.job-production-plans.schedule',
    subject: 'job-production-plans',
    shown: ['Move All', /^Move \d+ Plan/],
    pressed: [/^Confirm: Move/],
  },
  {
    screen: 'customers.show.board',
    subject: 'job-production-plans',
    shown: [
      'Select Plans',
      /^Select Collector/,
      /^Select Curb/,
      'Action',
      /^Change status/,
      'What to do',
      /^Complete/,
    ],
    pressed: [/^Complete \d+ Plan/],
  },
  {
    screen: 'customers.show.board',
    subject: 'job-production-plans',
    shown: [
      'Select Plans',
      /^Select Collector/,
      /^Select Curb/,
      'Action',
      /^Assign laborer/,
      /^Laborer or/,
      /^Andre/,
      'Refuse double bookings',
    ],
    pressed: ['Apply'],
  },
  {
    screen: PLAN_FORM,
    subject: 'job-schedule-shifts',
    shown: [/^Remove \d+ Planned/],
    pressed: ['Remove shifts'],
  },
  {
    screen: PLAN_FORM,
    subject: 'job-schedule-shifts',
    shown: ['Build Shifts from Demand'],
    pressed: [/^Build \d+/],
  },
  {
    screen: PLAN_FORM,
    subject: 'job-schedule-shifts',
    shown: ['Select all', ['Minutes to move by', '15']],
    pressed: ['Move'],
  },
  {
    screen: PLAN_FORM,
    subject: 'job-schedule-shifts',
    shown: ['Select all', /^Cancel \d+ Shift/],
    pressed: [/^Cancel \d+ shift/],
  },
  {
    screen: PLAN_FORM,
    subject: 'labor-requirements',
    shown: ['Select', 'Select Operator', 'Select Laborer', 'Delete Selected'],
    pressed: ['Delete'],
  },
  {
    screen: PLAN_FORM,
    subject: 'job-production-plan-segments',
    shown: ['Change Cost Codes', 'All', 'New cost code', /^420/],
    pressed: [/^Change \d+ Segment/],
  },
  {
    screen: 'branches.show.material-transactions',
    subject: 'material-transactions',
    shown: [/^Select all/, 'Link to a Shift', 'By number', ['Shift number', '53'], [/^Comment/, 'Found']],
    pressed: ['Link to Shift'],
  },
  {
    screen: 'branches.show.lineups.show',
    subject: 'job-production-plans',
    shown: [/^Select Prairie Crossing/],
    pressed: ['Add to Lineup'],
  },
  {
    screen: 'branches.show.lineups.show',
    subject: 'job-schedule-shifts',
    shown: ['Assign Several', 'All Unassigned Shifts', /^Assign \d+ shift/, 'Trucker', 'Fox Valley Fleet'],
    pressed: [/^Assign/],
  },
  {
    screen: 'branches.show.lineups.show',
    subject: 'job-schedule-shifts',
    shown: ['More actions for the shifts', 'Cancel Shifts', 'All Undispatched Shifts'],
    pressed: [/^Cancel \d+ shift/, 'Cancel Shifts'],
  },
  {
    screen: 'branches.show.lineups.show',
    subject: 'lineup-job-schedule-shifts',
    shown: [],
    pressed: [/^Dispatch \d+ shift/, ...waitSeconds(3)],
  },
  {
    screen: 'branches.show.lineups.show',
    subject: 'job-schedule-shifts',
    prepare: refuseDispatchedShifts,
    shown: [],
    // They belong to three dispatches, which run one after another.
    pressed: [/^Offer \d+ shifts again/, ...waitSeconds(12)],
  },
  {
    screen: 'customers.show.material-transactions',
    subject: 'material-transactions',
    shown: ['Select ticket 590121', 'Select ticket 590122', 'Set Cost Code', 'Cost code', /^420/],
    pressed: ['Save'],
  },
  {
    screen: 'material-suppliers.show.unmanaged-jobs-creator',
    subject: 'material-transactions',
    prepare: sellUnmatched,
    shown: [/^Select all/, 'Set Sales Customer', /^Customer/, 'Tri-Cities Paving'],
    pressed: ['Save'],
  },
  {
    screen: 'material-suppliers.show.unmanaged-jobs-creator',
    subject: 'material-transactions',
    prepare: sellUnmatched,
    shown: [/^Select all/, 'Set Up Plans'],
    pressed: ['Save All'],
  },
  {
    screen: 'branches.show.time-cards',
    subject: 'time-cards',
    shown: ['Show Last Week', 'Select All', /^Approve/],
    pressed: [/^Approve \d+ Time Card/],
  },
  {
    screen: 'branches.show.time-cards',
    subject: 'time-cards',
    shown: ['Show Last Week', 'Select All'],
    pressed: [/^Generate Invoices for/],
  },
  {
    screen: 'branches.show.time-card-time-changes',
    subject: 'time-card-time-changes',
    shown: ['Select all', 'Process'],
    pressed: ['Process Changes'],
  },
  {
    screen: 'truckers.show.driver-day-time-sheets',
    subject: 'time-sheets',
    shown: ['Delete…'],
    pressed: [/^Delete \d+ Time/],
  },
  {
    screen: 'truckers.show.driver-day-time-sheets',
    subject: 'time-sheets',
    shown: [/^Review \d+ Submitted/],
    pressed: ['Approve All'],
  },
  {
    screen: 'branches.show.time-card-management',
    subject: 'tender-job-schedule-shifts',
    shown: ['Select all shifts without a card'],
    pressed: [/^Requisition/],
    // A shift that no trucker could take may be offered again.
    isRepeatable: true,
  },
  {
    screen: 'branches.show.invoices.truckers.create-batch',
    subject: 'trucker-invoices',
    shown: [/^All \d+/],
    pressed: ['Create Batch'],
  },
  {
    screen: 'branches.show.equipment-movement-requirements',
    subject: 'equipment-requirements',
    shown: [/^Plan moves for Ridge/, 'Pick up at', /^Main Yard/],
    pressed: ['Create Moves'],
  },
  {
    screen: 'branches.show.equipment-movement-requirements',
    subject: 'equipment-movement-requirements',
    shown: [/^Actions for Paver 2/, /^Place on Trip/, 'Trip', 'A new trip'],
    pressed: ['Place'],
  },
];
