import { Service } from '@core/services/service';
import { LocalSettings } from '@platform/storage/local-settings';

export const ROW_SETTINGS = [
  'Project Manager',
  'Planner',
  'Production Stats',
  'Safety Meeting',
  'Production Impact Label',
  'Raw Job Number',
  'Material Volume',
  'Incidents',
] as const;

type RowSetting = (typeof ROW_SETTINGS)[number];

const HIDDEN_AT_FIRST: readonly RowSetting[] = ['Project Manager', 'Raw Job Number', 'Material Volume'];

const GROUP = 'jobProductionPlanListSettings';

/** The details that plan rows show on this device. A stored flag reverses the default of its detail. */
export class RowSettings extends Service {
  shows(setting: RowSetting): boolean {
    return this.use(LocalSettings).isOn(GROUP, setting) === HIDDEN_AT_FIRST.includes(setting);
  }

  toggle(setting: RowSetting): void {
    this.use(LocalSettings).toggleSetting(GROUP, setting);
  }
}
