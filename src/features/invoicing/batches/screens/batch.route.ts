import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { partyOf } from '@features/invoicing/lists/invoicing-party';
import { pageTitle } from '@session/layout/title-bar';
import { FILE_INCLUDES } from '../batch-actions';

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

  override modelTask = modelTask(this, () =>
    this.use(Store).find('organization-invoices-batch', this.param('invoice_batch_id'), {
      reload: true,
      include: partyOf(this).type === 'customer' ? CUSTOMER_INCLUDES : BRANCH_INCLUDES,
    }),
  );
}
