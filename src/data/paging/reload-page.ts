import type { Route } from '@core/router/route';
import { ModelTask } from '@data/loading/model-task';
import { PagedModelTask } from './paged-model-task';

/** Loads again, behind what is showing, all that a page and those around it have loaded. */
export function reloadPage({ node, router }: Route): void {
  for (const each of node.chain) {
    const modelTask = router.slotOf(each).route?.modelTask;
    if (modelTask instanceof ModelTask || modelTask instanceof PagedModelTask) modelTask.reload();
  }
}
