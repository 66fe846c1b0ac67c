import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { partyOf } from '@features/invoicing/lists/invoicing-party';
import { pageTitle } from '@session/layout/title-bar';
import { FILE_INCLUDES, loadBatchFormatters } from '../batch-actions';

const HISTORY = [
  'organization-invoices-batch-status-changes',
  'organization-invoices-batch-status-changes.changed-by',
];
const ENTRY_HISTORY =
  'organization-invoices-batch-invoices.organization-invoices-batch-invoice-status-changes';

const BRANCH_INCLUDES = ['created-by', 'organization', ...HISTORY, ...FILE_INCLUDES];
const CUSTOMER_INCLUDES = [
  'created-by',
  'organization',
  'invoices',
  'invoices.seller',
  ...HISTORY,
  'organization-invoices-batch-invoices',
  ENTRY_HISTORY,
  `${ENTRY_HISTORY}.changed-by`,
  'invoices.buyer',
  ...FILE_INCLUDES,
];

export class BatchRoute extends Route {
  override behaviours = [pageTitle(() => `Invoice Batch #${this.param('invoice_batch_id')}`)];

  override modelTask = modelTask(this, function* () {
    const party = partyOf(this);
    const batch = yield* this.use(Store).find('organization-invoices-batch', this.param('invoice_batch_id'), {
      reload: true,
      include: party.type === 'customer' ? CUSTOMER_INCLUDES : BRANCH_INCLUDES,
    });

    return { batch, organizationFormatters: yield* loadBatchFormatters(this.use(QueryAll), party) };
  });
}
