import type { Flow } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import type { BaseModel } from '@data/records/base-model';

/** Returns a task that loads a light copy of a plan's material again, with its type and its site. */
export function reloadMaterialTask(material: BaseModel): Task<void> {
  return task(material, function* (): Flow {
    yield* material.reload({ include: 'material-type,material-site' });
  });
}
