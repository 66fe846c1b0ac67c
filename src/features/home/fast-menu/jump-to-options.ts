import { Admission } from '@core/router/admission';
import type { LinkTarget } from '@core/router/link-target';
import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';
import type { IconName } from '@ui/icons/icon-registry';
import { linkToTicket } from './link-to-ticket';

interface JumpToOption<Type extends JumpToType> {
  label: string;
  icon: IconName;
  include: string;
  /** The record's page, as seen from the side that suits it or the user. */
  linkTo: (record: RecordOf<Type>, app: App) => LinkTarget;
}

export type JumpToType =
  | 'time-card'
  | 'tender-job-schedule-shift'
  | 'material-transaction'
  | 'tender'
  | 'rate-agreement'
  | 'rate';

const linkToAgreement = (agreement: RecordOf<'rate-agreement'>): LinkTarget =>
  agreement.sellerModelName === 'trucker'
    ? {
        to: `${TRUCKER}.rate-agreements.show`,
        params: {
          branch_id: agreement.buyerId,
          trucker_id: agreement.sellerId,
          rate_agreement_id: agreement.id,
        },
      }
    : {
        to: `${CUSTOMER}.rate-agreements.show`,
        params: {
          branch_id: agreement.sellerId,
          customer_id: agreement.buyerId,
          rate_agreement_id: agreement.id,
        },
      };

/** This page finds the side from which the user may see the tender. */
const linkToTender = (id: string): LinkTarget => ({ to: 'browse.tenders.show', params: { tender_id: id } });

/** The records that can be opened by their id alone. */
export const JUMP_TO_OPTIONS: { [Type in JumpToType]: JumpToOption<Type> } = {
  'time-card': {
    label: 'Time Card',
    icon: 'time-card',
    include: 'broker,customer,trucker,tender-job-schedule-shift,accepted-customer-tender-job-schedule-shift',
    linkTo(card, app) {
      const customersShiftId = card.acceptedCustomerTenderJobScheduleShiftId;
      const shared = { branch_id: card.brokerId, time_card_id: card.id };
      const atCustomer = {
        to: `${CUSTOMER}.shifts.show.time-cards.show`,
        params: { ...shared, customer_id: card.customerId, shift_id: customersShiftId },
      } as const;

      return customersShiftId && app.use(Admission).isOpen(atCustomer)
        ? atCustomer
        : {
            to: `${TRUCKER}.shifts.show.time-cards.show`,
            params: { ...shared, trucker_id: card.truckerId, shift_id: card.tenderJobScheduleShiftId },
          };
    },
  },
  'tender-job-schedule-shift': {
    label: 'Shift',
    icon: 'job-schedule-shift',
    include: 'tender,tender.seller,job-schedule-shift,job-schedule-shift.broker,job-schedule-shift.customer',
    linkTo(shift) {
      const { tender, jobScheduleShift } = shift;
      const shared = { branch_id: jobScheduleShift?.brokerId ?? '', shift_id: shift.id };

      return tender?.isA('broker-tender')
        ? { to: `${TRUCKER}.shifts.show`, params: { ...shared, trucker_id: tender.sellerId } }
        : {
            to: `${CUSTOMER}.shifts.show`,
            params: { ...shared, customer_id: jobScheduleShift?.customerId ?? '' },
          };
    },
  },
  'material-transaction': {
    label: 'Material Transaction',
    icon: 'material-transaction',
    include: ['material-supplier.broker', 'tender-job-schedule-shift.accepted-trucker.broker'].join(','),
    linkTo: (ticket) => linkToTicket(ticket, ticket.tenderJobScheduleShift),
  },
  tender: {
    label: 'Tender',
    icon: 'tender',
    include: 'buyer,seller',
    linkTo: ({ id }) => linkToTender(id),
  },
  'rate-agreement': {
    label: 'Rate Agreement',
    icon: 'handshake',
    include: 'buyer,seller',
    linkTo: linkToAgreement,
  },
  rate: {
    label: 'Rate',
    icon: 'dollar-sign',
    include: 'rated,rated.buyer,rated.seller',
    linkTo(rate) {
      const { rated } = rate;
      if (!rated?.isA('rate-agreement')) return linkToTender(rate.ratedId ?? '');

      const { to, params } = linkToAgreement(rated);
      const isTruckers = to?.startsWith(TRUCKER);

      return {
        to: isTruckers
          ? `${TRUCKER}.rate-agreements.show.rates.show`
          : `${CUSTOMER}.rate-agreements.show.rates.show`,
        params: { ...params, rate_id: rate.id },
      };
    },
  },
};

export const JUMP_TO_TYPES = Object.keys(JUMP_TO_OPTIONS) as JumpToType[];
