import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Run } from '@core/tasks/run';
import { Tries } from '@data/persistence/tries';
import { Store } from '@data/store/store';
import type { Day } from '@lib/dates/day';
import { LocalSettings } from '@platform/storage/local-settings';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

const GROUP = 'jobProductionPlanDuplicationSettings';

type Copy = RecordOf<'job-production-plan-duplication'>;
type CopySetting = 'copyLaborRequirementsResource' | 'copyEquipmentRequirementsResource';

export class DuplicationDefaults extends Service {
  /** The keys are the plan, the day and the choices of a copy. */
  readonly #triesByCopy = new Map<string, Tries>();

  /** Returns a new copy with the defaults of the branch and of this device. A page may change them before it saves. */
  newCopy(startOn: Day, planId?: string): Copy {
    const { branch } = this.use(NavHierarchy);

    return this.use(Store).create('job-production-plan-duplication', {
      startOn,
      jobProductionPlanTemplateId: planId,
      skipJobScheduleShifts: branch?.defaultDuplicatePlanShifts === false,
      skipJobProductionPlanSegments: branch?.defaultDuplicatePlanSegments === false,
      skipLaborRequirementsResource: !this.isOn('copyLaborRequirementsResource'),
      skipEquipmentRequirementsResource: !this.isOn('copyEquipmentRequirementsResource'),
    });
  }

  /**
   * Saves a new copy. If the response to the same copy was lost before, this finds the plan that it made. Otherwise, the plan would be
   * there twice, with all of its trucks.
   */
  sendOnce<T>(copy: Copy, save: () => Run<T>): Run<T> {
    const key = JSON.stringify([copy.jobProductionPlanTemplateId, copy.changedAttributes()]);
    const tries = this.#triesByCopy.get(key) ?? new Tries(false, true);
    this.#triesByCopy.set(key, tries);

    return tries.run(save);
  }

  isOn(setting: CopySetting): boolean {
    return this.use(LocalSettings).isOn(GROUP, setting);
  }

  toggle(setting: CopySetting): void {
    this.use(LocalSettings).toggleSetting(GROUP, setting);
  }
}
