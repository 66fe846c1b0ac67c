import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import { Store } from '@data/store/store';
import type { Day } from '@lib/dates/day';
import { LocalSettings } from '@platform/storage/local-settings';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

const GROUP = 'jobProductionPlanDuplicationSettings';

type Copy = RecordOf<'job-production-plan-duplication'>;
type CopySetting = 'copyLaborRequirementsResource' | 'copyEquipmentRequirementsResource';

export class DuplicationDefaults extends Service {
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

  isOn(setting: CopySetting): boolean {
    return this.use(LocalSettings).isOn(GROUP, setting);
  }

  toggle(setting: CopySetting): void {
    this.use(LocalSettings).toggleSetting(GROUP, setting);
  }
}
