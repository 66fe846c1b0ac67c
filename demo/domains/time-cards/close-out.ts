import { resource } from '@demo/engine/resource';
import { isInvoiced } from './is-invoiced';
import { reviewsCardsOf } from './reviewers';

export const closeOutFilters = resource('time-cards', {
  filters: {
    'approvable-by'(card, { text }) {
      const user = card.db.find('users', text);

      return user !== undefined && reviewsCardsOf(card.one('job-production-plan'), user);
    },
    'business-unit': 'job-production-plan.business-unit',
    'is-audited': (card, { isTrue }) => Boolean(card.one('time-card-approval-audit')) === isTrue,
    'not-broker-invoiced': (card, { isTrue }) => isInvoiced(card, 'broker-invoices') !== isTrue,
    'not-trucker-invoiced': (card, { isTrue }) => isInvoiced(card, 'trucker-invoices') !== isTrue,
    'with-payroll-certification-requirement': (card, { isTrue }) =>
      Boolean(card.one('job-production-plan')?.flag('is-prevailing-wage')) === isTrue,
  },
});

export const shiftsOfBranches = resource('tender-job-schedule-shifts', {
  filters: { broker: 'job-schedule-shift.broker' },
});
