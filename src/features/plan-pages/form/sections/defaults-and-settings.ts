import { TimeCardApprovers } from '@features/plan-crew/people/time-card-approvers';
import { DisplayUnitsCard } from '@features/plan-editing/units/display-units-card';
import { numberRow, switchRow, yesNoRow } from '@features/plans/editor/attribute-rows';
import type { PlanEditor } from '@features/plans/editor/plan-editor';
import {
  approvalProcessRow,
  costCodesViaRow,
  ExpectTimeCards,
  ImplicitApproval,
} from '../editors/setting-editors';

export const defaultsAndSettings: PlanEditor[] = [
  { Editor: ExpectTimeCards, card: 'Time cards', keywords: ['expect time cards for shifts'] },
  approvalProcessRow,
  {
    Editor: ImplicitApproval,
    card: 'Time cards',
    keywords: ['implicit time card approval'],
    takesDefaults: true,
  },
  switchRow('Time cards', 'isPrevailingWage', { label: 'Prevailing wage' }),

  yesNoRow('Drivers', 'explicitNotifyDriverWhenGpsNotAvailable', {
    label: 'Notify when GPS is not available',
  }),
  switchRow('Drivers', 'showLoadoutPositionToDrivers', { label: 'Show the position in the loadout' }),

  numberRow('Tickets', 'defaultMaterialTransactionTonsMax', {
    label: 'Heaviest load',
    suffix: 'tons',
    keywords: ['maximum tons'],
  }),
  switchRow('Tickets', 'isDriverExpectingMaterialTransactionInspection', {
    label: 'Drivers expect an inspection',
  }),

  costCodesViaRow,
  switchRow('Costs', 'isValidatingProjectCostCodes', { label: "Allow only the project's cost codes" }),
  { Editor: TimeCardApprovers, keywords: ['time card approvers'] },
  { Editor: DisplayUnitsCard, keywords: ['display units of measure'] },
];
