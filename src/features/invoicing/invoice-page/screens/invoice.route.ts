import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { partyOf } from '@features/invoicing/lists/invoicing-party';
import { uniq } from '@lib/lists/uniq';
import { underscore } from '@lib/text/casing';
import { turnAway } from '@session/guards/deny-admission';
import { pageTitle } from '@session/layout/title-bar';
import { CUSTOMER } from '@session/navigation/perspectives';
import { RightsResolver } from '@session/rights/rights-resolver';

const INVOICE_SHOW_INCLUDES = [
  'seller',
  'buyer',
  'invoice-status-changes',
  'invoice-status-changes.changed-by',
  'invoice-organization-batch-statuses',
  'time-cards',
  'time-cards.time-card-cost-code-allocation',
];
const TRUCKER_INCLUDES = 'invoice-status-changes,invoice-status-changes.changed-by,seller,buyer,time-cards';

const UNIT = 'service-type-unit-of-measure-quantities.service-type-unit-of-measure';
const WORK = [
  'trailer',
  'tractor',
  'trailer.trailer-classification',
  'customer',
  'job-production-plan',
  'job-production-plan.project',
  'service-type-unit-of-measure-quantities',
  UNIT,
  `${UNIT}.service-type`,
  `${UNIT}.unit-of-measure`,
  'tender-job-schedule-shift',
];
const CARD_INCLUDES = {
  'broker-invoice': ['invoices', ...WORK, 'file-attachments'],
  'trucker-invoice': [
    'invoices',
    'job-site',
    'driver',
    ...WORK,
    'time-card-cost-code-allocation',
    'file-attachments',
  ],
};

export class InvoiceRoute extends Route {
  override behaviours = [
    pageTitle(
      () => `${this.params.trucker_id ? '' : 'Invoice '}#${this.param('invoice_id')}`,
      () => `Invoice #${this.param('invoice_id')}`,
    ),
  ];

  override modelTask = modelTask(this, function* (): Flow<RecordOf<'invoice'>> {
    const id = this.param('invoice_id');
    const isTruckersPage = partyOf(this).type === 'trucker';
    const type =
      isTruckersPage || this.routeName.includes('.invoices.truckers') ? 'trucker-invoice' : 'broker-invoice';

    if (type === 'trucker-invoice' && this.params.customer_id) yield* this.requireDirect(id);

    const invoice: RecordOf<'invoice'> = yield* this.use(Store).find(type, id, {
      reload: true,
      include: isTruckersPage ? TRUCKER_INCLUDES : INVOICE_SHOW_INCLUDES,
      meta: { [underscore(type)]: 'payment_terms_details' },
    });
    const cards = yield* this.use(QueryAll).perform('time-card', {
      filter: { invoice: id },
      include: CARD_INCLUDES[type],
    });

    // The page works without the cost codes, which only give the subtotals their names.
    const costCodes = isTruckersPage ? this.loadCostCodes(cards) : invoice.preloadCostCodesTask.perform();
    yield* orIfFailed(costCodes, undefined);

    return invoice;
  });

  /**
   * Lets a customer open only the invoices of truckers that bill it directly. Other truckers' invoices show how much the branch
   * pays. Members of the branch may open all of them, because an invoice run links them.
   */
  private *requireDirect(id: string): Flow {
    if (this.use(RightsResolver).rightsAt(this.params).resolve(['isMemberOfBranch'])) return;

    const filter = { id, customer: this.params.customer_id, 'is-management-service-type': true };
    const [invoice] = yield* this.use(Store).query('trucker-invoice', { filter });
    if (invoice) return;

    const message = `Invoice #${id} is no direct invoice.`;
    yield* turnAway(this, { fallbackRoute: `${CUSTOMER}.invoices.truckers`, message });
  }

  private *loadCostCodes(cards: readonly RecordOf<'time-card'>[]): Flow {
    const ids = uniq(cards.flatMap((card) => card.timeCardCostCodeAllocation?.costCodeIdsViaDetails ?? []));

    if (ids.length > 0)
      yield* this.use(QueryAll).perform('cost-code', {
        filter: { id: ids.join(',') },
        page: { limit: ids.length },
        loadSinglePage: true,
      });
  }
}
