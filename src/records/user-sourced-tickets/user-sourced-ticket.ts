import { belongsTo, hasMany, meta } from '@core/store/fields';
import { Masking } from '@data/masking/masking';
import { lightCopies, lightCopy } from '@data/records/record';
import { Store } from '@data/store/store';
import { isInvalidatedStatus, listedQuantity, tonsOf } from '@lib/hauling/tickets';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { getBestUrl } from '../attachments/best-url';
import { inspectionOf } from '../tickets/inspection-of';

const FOLDER = 'user-sourced-material-transaction';

/** The light copy of a ticket for all lists, in spite of its name. Load it with `QUERY_OPTIONS`. */
export class UserSourcedTicket extends lightCopy(
  FOLDER,
  'material-transaction',
  [
    'status',
    'isVoided',
    'ticketNumber',
    'transactionAt',
    'timeZoneId',
    'updatedAt',
    'materialType',
    'materialSite',
    'salesCustomer',
    'source',
    'trip',
    'tenderJobScheduleShift',
    'diversion',
    'materialTransactionCostCodeAllocation',
    'materialUnitOfMeasureQuantities',
  ],
  { fileAttachments: hasMany('file-attachment') },
) {
  get isEditing() {
    return this.status === 'editing';
  }

  get isSubmitted() {
    return this.status === 'submitted';
  }

  get isAccepted() {
    return this.status === 'accepted';
  }

  get isRejected() {
    return this.status === 'rejected';
  }

  get isUnmatched() {
    return this.status === 'unmatched';
  }

  get isUnsubmitted() {
    return this.isEditing || this.isRejected;
  }

  get isNotInvalidated() {
    return !isInvalidatedStatus(this.status);
  }

  /** Whether the ticket has an inspection. Load the inspections first. */
  get isInspected(): boolean {
    return inspectionOf(this.use(Store), this.id) !== undefined;
  }

  get tons(): number {
    return tonsOf(this.materialUnitOfMeasureQuantities);
  }

  /** The sum of all quantities, even if their units differ. */
  get quantity(): number {
    return sumBy(this.materialUnitOfMeasureQuantities, 'quantity');
  }

  /** The tons. If nobody has weighed the load, this is the quantity in `unitOfMeasure`. */
  get shownQuantity(): Maybe<number> {
    return this.tons || this.materialUnitOfMeasureQuantities[0]?.quantity;
  }

  /** The unit of `shownQuantity`. */
  get unitOfMeasure(): UserSourcedQuantity['unitOfMeasure'] | undefined {
    return listedQuantity(this.materialUnitOfMeasureQuantities)?.unitOfMeasure;
  }

  get materialTypeDisplayName(): Maybe<string> {
    return this.materialType?.displayName;
  }
}

export class UserSourcedQuantity extends lightCopy(FOLDER, 'material-unit-of-measure-quantity', [
  'quantity',
  'unitOfMeasure',
]) {}

export class UserSourcedAllocation extends lightCopy(
  FOLDER,
  'material-transaction-cost-code-allocation',
  ['details'],
  {
    costCodes: hasMany('cost-code', { sync: true }),
  },
) {
  get costCodeIdsViaDetails(): string[] | undefined {
    return this.details?.map((detail) => String(detail.cost_code_id));
  }
}

export class UserSourcedCostCode extends lightCopy(FOLDER, 'cost-code', ['code', 'description']) {
  get label(): string {
    return joinPresent([this.code, this.description], ': ');
  }
}

export class UserSourcedDiversion extends lightCopy(
  FOLDER,
  'material-transaction-diversion',
  ['divertedTons'],
  {
    materialTransaction: belongsTo('material-transaction', { sync: true, inverse: 'diversion' }),
  },
) {}

/** A photo of the paper ticket. */
export class UserSourcedPhoto extends lightCopy(FOLDER, 'file-attachment', ['objectKey'], {
  meta: meta<{ textraction_data: Record<string, unknown> }>(),
}) {
  /** The text that was recognised on the photo. */
  get textractionData() {
    return this.meta.textraction_data;
  }

  get bestUrl(): string | undefined {
    return this.use(Masking).shown('image', getBestUrl(this.app, this.objectKey, true));
  }
}

export class UserSourcedRawTicket extends lightCopy(FOLDER, 'raw-material-transaction', [
  'rawData',
  'salesCustomerId',
]) {}

export const PlainCopies = lightCopies(FOLDER, {
  'ticket-report-dispatch': [
    'isFulfilled',
    'fulfillmentApprovedTimeCardTons',
    'fulfillmentLineupResults',
    'createdAt',
  ],
  user: ['name'],
  'material-type': ['displayName'],
});
