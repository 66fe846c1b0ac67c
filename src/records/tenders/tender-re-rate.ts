import { boolean, list } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving one asks the server to calculate the rates of some tenders again, and to update their invoices. */
export class TenderReRate extends record('tender-re-rate', {
  tenderIds: list<string | number>(),
  reRate: boolean,
  reConstrain: boolean,
  skipUpdateTravelMinutes: boolean,
  invoiceIds: list<string | number>({ readOnly: true }),
  /** One result for each tender. Its first element tells whether the rates were calculated again. */
  results: list<readonly unknown[]>({ readOnly: true }),
  messages: list<string>({ readOnly: true }),
}) {
  get isSuccessful(): boolean | undefined {
    return this.results.length > 0 ? this.results.every(([isDone]) => isDone) : undefined;
  }
}
