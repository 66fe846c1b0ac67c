import { Service } from '@core/services/service';
import { LocalSettings } from '@platform/storage/local-settings';

const GROUP = 'equipmentMovementRequirements';

/** How this device's user likes to move equipment. The board's menu shows an inverted setting as on while its value is off. */
export const MOVEMENT_SETTINGS = {
  isShowingOnlyRequiringMovement: { label: 'Show Only Requiring Movement' },
  isShowingEquipmentRequirementsNotRequiringInboundMovement: {
    label: 'Include Explicitly Not Requiring Inbound Movement',
  },
  isHidingPlansWithoutForeman: { label: 'Show Plans Without Foreman', isInverted: true },
  alwaysCreateFlexibleShifts: { label: 'Always Create Flexible Shifts' },
  isShowingTripDistanceMetrics: { label: 'Trip Distance Metrics' },
  autoCreateProjectEquipmentMaterialType: { label: 'Auto Create Project Equipment Material Type' },
} as const satisfies Record<string, { label: string; isInverted?: true }>;

export type MovementSetting = keyof typeof MOVEMENT_SETTINGS | 'isDraftAssigning';

export class MovementSettings extends Service {
  isOn(key: MovementSetting): boolean {
    return this.use(LocalSettings).isOn(GROUP, key);
  }

  set(key: MovementSetting, isOn: boolean): void {
    this.use(LocalSettings).setSetting(GROUP, key, isOn);
  }
}
