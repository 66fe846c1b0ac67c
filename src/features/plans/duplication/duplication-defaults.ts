import { Service } from '@core/services/service';
import { LocalSettings } from '@platform/storage/local-settings';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

const GROUP = 'jobProductionPlanDuplicationSettings';

type CopySetting = 'copyLaborRequirementsResource' | 'copyEquipmentRequirementsResource';

/** What a copy of a plan leaves out, going by the branch's settings and those of this device. */
export class DuplicationDefaults extends Service {
  get skipFlags() {
    const { branch } = this.use(NavHierarchy);

    return {
      skipJobScheduleShifts: branch?.defaultDuplicatePlanShifts === false,
      skipJobProductionPlanSegments: branch?.defaultDuplicatePlanSegments === false,
      skipLaborRequirementsResource: !this.isOn('copyLaborRequirementsResource'),
      skipEquipmentRequirementsResource: !this.isOn('copyEquipmentRequirementsResource'),
    };
  }

  isOn(setting: CopySetting): boolean {
    return this.use(LocalSettings).isOn(GROUP, setting);
  }

  toggle(setting: CopySetting): void {
    this.use(LocalSettings).toggleSetting(GROUP, setting);
  }
}
