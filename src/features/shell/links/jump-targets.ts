import type { NavigationOptions } from '@core/router/link-target';
import type { FullRouteName } from '@core/router/route-name';
import type { RecordName } from '@core/store/record-types';
import type { WireDocument, WireResource } from '@data/server/document';
import { CUSTOMER, MATERIAL_SUPPLIER, TRUCKER } from '@session/navigation/perspectives';

/** A screen that a link can name by one record's id alone, and how the ids above it are found. */
export interface JumpTarget {
  routeName: FullRouteName;
  type: RecordName;
  include: string;
  paramsOf: (response: WireDocument<WireResource>) => NavigationOptions['params'];
  /** The target for users who may not open this screen. */
  elsewhere?: JumpTarget;
}

export const JUMP_TARGETS: readonly JumpTarget[] = [
  {
    routeName: `${CUSTOMER}.job-production-plans.show`,
    type: 'job-production-plan',
    include: 'customer,customer.broker',
    paramsOf: ({ data: plan, included = [] }) => {
      const customerId = relatedId(plan, 'customer');
      const customer = included.find(({ type, id }) => type === 'customers' && id === customerId);

      return {
        branch_id: relatedId(customer, 'broker'),
        customer_id: customerId,
        job_production_plan_id: plan.id,
      };
    },
  },
  {
    routeName: `${TRUCKER}.shifts.show.time-cards.show`,
    type: 'time-card',
    include: 'broker,tender-job-schedule-shift,trucker',
    paramsOf: ({ data: timeCard }) => ({
      branch_id: relatedId(timeCard, 'broker'),
      trucker_id: relatedId(timeCard, 'trucker'),
      shift_id: relatedId(timeCard, 'tender-job-schedule-shift'),
      time_card_id: timeCard.id,
    }),
    // A customer's approver sees the card from the customer's side.
    elsewhere: {
      routeName: `${CUSTOMER}.shifts.show.time-cards.show`,
      type: 'time-card',
      include: 'broker,customer,accepted-customer-tender-job-schedule-shift',
      paramsOf: ({ data: timeCard }) => ({
        branch_id: relatedId(timeCard, 'broker'),
        customer_id: relatedId(timeCard, 'customer'),
        shift_id: relatedId(timeCard, 'accepted-customer-tender-job-schedule-shift'),
        time_card_id: timeCard.id,
      }),
    },
  },
  {
    routeName: `${MATERIAL_SUPPLIER}.material-transactions.show`,
    type: 'material-transaction',
    include: 'material-supplier,material-supplier.broker',
    paramsOf: ({ data: ticket, included = [] }) => ({
      branch_id: included.find(({ type }) => type === 'brokers')?.id,
      material_supplier_id: relatedId(ticket, 'material-supplier'),
      material_transaction_id: ticket.id,
    }),
  },
  {
    routeName: 'browse.time-sheets.show',
    type: 'time-sheet',
    include: 'subject',
    paramsOf: ({ data: timeSheet }) => ({ time_sheet_id: timeSheet.id }),
  },
];

function relatedId(resource: WireResource | undefined, key: string): string | undefined {
  const related = resource?.relationships?.[key]?.data;
  return Array.isArray(related) ? undefined : related?.id;
}
