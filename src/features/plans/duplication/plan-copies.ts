import type { WritableValues } from '@core/reactive/assign';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Run } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { Tries } from '@data/persistence/tries';
import type { Day } from '@lib/dates/day';
import { DuplicationDefaults } from './duplication-defaults';

type Duplication = RecordOf<'job-production-plan-duplication'>;

/** Copies plans and templates to other days. */
export class PlanCopies extends Service {
  /** By plan and day. After a lost response, the next try finds the copy that the server has made, and makes no second one. */
  readonly #tries = new Map<string, Tries>();

  /** Returns the request with the copy's id. Fails if the server refuses. */
  copy(startOn: Day, planId: string, values: WritableValues<Duplication> = {}): Run<Duplication> {
    const key = `${planId} ${startOn}`;
    const tries = this.#tries.get(key) ?? new Tries();
    this.#tries.set(key, tries);

    return tries.run(() =>
      saveValues(this.use(DuplicationDefaults).newCopy(startOn, planId), values, {
        include: 'derived-job-production-plan',
      }),
    );
  }
}
