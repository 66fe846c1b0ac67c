import { PlanLineupCard } from '@features/lineups/plan-card/plan-lineup-card';
import { Alarms } from '@features/plan-editing/alarms/alarms';
import { SegmentsCard } from '@features/plan-editing/segments/segments-card';
import { BalanceCard } from '@features/plan-editing/trucking/balance-card';
import { TruckingParametersCard } from '@features/plan-editing/trucking/trucking-parameters-card';
import { BillableUnitsCard } from '@features/plan-editing/units/billable-units-card';
import { numberRow } from '@features/plans/editor/attribute-rows';
import type { PlanEditor } from '@features/plans/editor/plan-editor';
import { ShiftList } from '@features/shifts/plan-shifts/shift-list';
import { RequiresTrucking } from '../editors/requires-trucking';
import { TrailerClassifications } from '../editors/trailer-classifications';
import { isHaulingDay, requiresTrucking } from './conditions';

export const planning: PlanEditor[] = [
  { Editor: RequiresTrucking, card: 'Trucking', keywords: ['requires trucking'] },
  numberRow('Trucking', 'explicitLoadedMiles', {
    label: 'Loaded miles',
    hint: 'Takes the place of the calculated distance.',
    suffix: 'miles',
    when: requiresTrucking,
  }),
  {
    Editor: TrailerClassifications,
    keywords: ['trailer classifications', 'truck types', 'weight limit'],
    when: requiresTrucking,
  },
  {
    Editor: TruckingParametersCard,
    keywords: [
      'truck cycle',
      'tons per cycle',
      'driving minutes',
      'material site minutes',
      'cost per truck hour',
      'cost per crew hour',
    ],
    when: requiresTrucking,
    takesDefaults: true,
  },
  {
    Editor: SegmentsCard,
    keywords: ['segments', 'pause', 'production rate', 'routes', 'cycle time'],
    when: requiresTrucking,
  },

  {
    Editor: BalanceCard,
    keywords: ['supply and demand', 'balance', 'build shifts', 'trucks needed'],
    when: isHaulingDay,
  },
  { Editor: ShiftList, keywords: ['shifts', 'trucks', 'drivers'], when: requiresTrucking },
  { Editor: PlanLineupCard, keywords: ['lineup', 'dispatch'], when: isHaulingDay },

  {
    Editor: BillableUnitsCard,
    keywords: ['service types', 'units of measure', 'cohorts', 'invoices'],
    when: requiresTrucking,
  },
  { Editor: Alarms, keywords: ['alarms', 'notify', 'subscribers'], when: requiresTrucking },
];
