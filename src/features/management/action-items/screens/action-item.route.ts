import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { type ModelTask, modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { ACTION_ITEM_SHOW_INCLUDES } from '@records/action-items/action-item';
import { pageTitle } from '@session/layout/title-bar';
import { MATERIAL_SUPPLIER } from '@session/navigation/perspectives';

const SUPPLIER_INCLUDES = [
  'responsible-organization',
  'responsible-person',
  'source',
  'comments',
  'comments.created-by',
  'comments.file-attachments',
  'action-item-team-members',
  'action-item-team-members.user',
  'file-attachments',
  'file-attachments.created-by',
  'incident',
  'incident.subject',
  'incident.job-production-plan',
  'incident.job-production-plan.customer',
  'incident.job-production-plan.customer.broker',
];

/** Loads the action item once for its page and its form. */
export class ActionItemRoute extends Route {
  private readonly isSuppliers = this.routeName.startsWith(MATERIAL_SUPPLIER);

  override behaviours = [
    pageTitle(() =>
      this.isSuppliers ? this.modelTask.value?.title : `Action Item #${this.param('action_item_id')}`,
    ),
  ];

  override modelTask: ModelTask<RecordOf<'action-item'>> = modelTask(this, function* (): Flow<
    RecordOf<'action-item'>
  > {
    return yield* this.use(Store).find('action-item', this.param('action_item_id'), {
      reload: true,
      meta: { action_item: 'version_changes,team_member_options,statuses,priorities,kinds' },
      include: this.isSuppliers ? SUPPLIER_INCLUDES : ACTION_ITEM_SHOW_INCLUDES,
    });
  });
}
