import { string, json } from '@core/store/fields';
import { record } from '@data/records/record';
import { joinPresent } from '@lib/text/join';
import { isPresent, presence } from '@lib/values/presence';

type RawTextKey =
  | 'ticket_job_number'
  | 'ticket_purchase_order'
  | 'buyer_name'
  | 'truck_name'
  | 'truck_id'
  | 'cost_code'
  | 'material_id'
  | 'material_description'
  | 'units_sold';

export type RawTicketData = Partial<Record<RawTextKey, string | null>> & { is_delivery?: boolean };

/** A ticket as the supplier's scale has sent it. */
export class RawMaterialTransaction extends record(
  'raw-material-transaction',
  {
    rawData: json<RawTicketData>(),
    rawAttributes: json<Record<string, unknown>>(),
    ticketJobNumber: string({ alias: 'rawJobNumber' }),
    haulerType: string,
    /** The supplier's key for the customer. */
    salesCustomerId: string,
  },
  { is: ['material-transaction-source'] },
) {
  get hasRawAttributes() {
    return isPresent(this.rawAttributes);
  }

  /** The job number as it arrived, whatever it was corrected to since. */
  get rawRawJobNumber() {
    return this.rawData?.ticket_job_number;
  }

  get truckName() {
    return presence(this.rawData?.truck_name) ?? this.rawData?.truck_id;
  }

  get costCode() {
    return presence(this.rawData?.cost_code) ?? this.rawData?.ticket_purchase_order;
  }

  get materialId() {
    return this.rawData?.material_id;
  }

  get materialIdAndDescription(): string {
    const description = presence(this.rawData?.material_description);
    return joinPresent([this.materialId, description && `(${description})`], ' ');
  }
}
