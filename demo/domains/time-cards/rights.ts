import type { Row } from '@demo/database/row';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { followsTimes, LINES, serviceOf } from './pricing';
import { managesAny, reviewsCardsOf } from './reviewers';

const reviews = (card: Row, user: Row) => reviewsCardsOf(card.one('job-production-plan'), user);

export const cardRights = resource('time-cards', {
  personal: { 'current-user-can-approve': (card, { user }) => reviews(card, user) },
  meta: {
    current_user_can_update_time_card: (card, { user }) =>
      reviews(card, user) || card.one('driver') === user || managesAny(user, card.many('trucker')),
    current_user_can_audit: (card, { user }) => reviews(card, user),
    is_payroll_certification_required: (card) =>
      card.one('job-production-plan')?.flag('is-prevailing-wage') ?? false,
  },
});

export const lineRights = resource(LINES, {
  computed: {
    'user-can-mutate': (line) => serviceOf(line) !== 'Shortfall',
    'is-quantity-delegated-to-time-card-trucker-total-minutes': followsTimes,
    'is-quantity-set-before-validation': (line) =>
      followsTimes(line) ||
      (line.one('service-type-unit-of-measure')?.flag('is-quantity-set-before-validation') ?? false),
  },
});

/** A submitted card says how much there is to pay. Otherwise, a driver who is paid by the ton could leave the tons blank. */
export const submittedQuantities = resource('time-card-submissions', {
  validate(submission) {
    const blank = submission
      .many(`time-card.${LINES}`)
      .find((line) => line.get('quantity') === null && !line.flag('is-quantity-set-before-validation'));

    if (blank && !submission.flag('skip-quantity-validation'))
      throw invalid(`${blank.one('service-type-unit-of-measure')?.text('name')} can't be blank.`);
  },
});

export const audits = resource('time-card-approval-audits', {
  required: ['time-card', 'user'],
  meta: {
    current_user_can_destroy: (audit, { user }) => user.flag('is-admin') || audit.one('user') === user,
  },
  validate(audit) {
    if (audit.one('time-card')?.text('status') !== 'approved')
      throw invalid({ 'time-card': 'needs to be approved' });
  },
});
