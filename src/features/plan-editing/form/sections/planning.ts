import { Alarms } from '@features/plan-editing/alarms/alarms';
import { numberRow } from '@features/plan-editing/editor/attribute-rows';
import type { PlanEditor } from '@features/plan-editing/editor/plan-editor';
import { SegmentsCard } from '@features/plan-editing/segments/segments-card';
import { BillableUnitsCard } from '@features/plan-editing/units/billable-units-card';
import { RequiresTrucking } from '../editors/requires-trucking';
import { TrailerClassifications } from '../editors/trailer-classifications';
import { shiftEditors, truckCycle } from './trucking';

export const planning: PlanEditor[] = [
  { Editor: RequiresTrucking, card: 'Trucking', keywords: ['requires trucking'] },
  numberRow('Trucking', 'explicitLoadedMiles', {
    label: 'Loaded miles',
    hint: 'Takes the place of the calculated distance.',
    suffix: 'miles',
    when: (plan) => plan.requiresTrucking,
  }),
  {
    Editor: TrailerClassifications,
    keywords: ['trailer classifications', 'truck types', 'weight limit'],
    when: (plan) => plan.requiresTrucking,
  },
  truckCycle,
  {
    Editor: SegmentsCard,
    keywords: ['segments', 'pause', 'production rate', 'routes', 'cycle time'],
    when: (plan) => plan.requiresTrucking,
  },
  ...shiftEditors,
  {
    Editor: BillableUnitsCard,
    keywords: ['service types', 'units of measure', 'cohorts', 'invoices'],
    when: (plan) => plan.requiresTrucking,
  },
  { Editor: Alarms, keywords: ['alarms', 'notify', 'subscribers'], when: (plan) => plan.requiresTrucking },
];
