import type { Plan, PlanEditor } from '@features/plan-editing/editor/plan-editor';
import { BalanceCard } from '@features/plan-editing/trucking/balance-card';
import { StartTimeCalculator } from '@features/plan-editing/trucking/start-time-calculator';
import { TicketCreation } from '@features/plan-editing/trucking/ticket-creation';
import { TruckingParametersCard } from '@features/plan-editing/trucking/trucking-parameters-card';
import { PlanLineupCard } from '@features/plans/lineups/plan-lineup-card';
import { ShiftList } from '@features/shifts/plan-shifts/shift-list';

const isHaulingDay = (plan: Plan) => plan.requiresTrucking && !plan.isTemplate;

export const truckCycle: PlanEditor = {
  Editor: TruckingParametersCard,
  keywords: [
    'truck cycle',
    'tons per cycle',
    'driving minutes',
    'material site minutes',
    'cost per truck hour',
    'cost per crew hour',
  ],
  when: (plan) => plan.requiresTrucking,
};

export const shiftEditors: PlanEditor[] = [
  {
    Editor: BalanceCard,
    keywords: ['supply and demand', 'balance', 'build shifts', 'trucks needed'],
    when: isHaulingDay,
  },
  { Editor: ShiftList, keywords: ['shifts', 'trucks', 'drivers'], when: isHaulingDay },
  { Editor: PlanLineupCard, keywords: ['lineup', 'dispatch'], when: isHaulingDay },
];

export const startTimeCalculator: PlanEditor = {
  Editor: StartTimeCalculator,
  keywords: ['start time calculator'],
  when: isHaulingDay,
};

export const ticketCreation: PlanEditor = {
  Editor: TicketCreation,
  keywords: ['ticket creation'],
  when: (plan) => plan.requiresMaterials && plan.jobProductionPlanMaterialTypes.length > 0,
};
