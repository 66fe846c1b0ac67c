import { seed } from '@demo/engine/seed';
import { plansSeed } from '../plans/plans.seed';

const HOURLY = { labor: 48, equipment: 95 };

/** Enters what the crews and machines of completed plans have cost. */
export const planCostsSeed = seed('plan-costs', [plansSeed], ({ db }) => {
  for (const plan of db.where('job-production-plans', { status: 'complete' })) {
    const crewSize = 6 + (Number(plan.id) % 4);
    const [laborHours, equipmentHours] = [crewSize * 9, 27];
    const [laborCost, equipmentCost] = [laborHours * HOURLY.labor, equipmentHours * HOURLY.equipment];

    db.add('plan-labor-equipment-costs', {
      'job-production-plan': plan,
      'crew-size': crewSize,
      'labor-hours': laborHours,
      'labor-cost': laborCost,
      'equipment-hours': equipmentHours,
      'equipment-cost': equipmentCost,
      'total-cost': laborCost + equipmentCost,
    });
  }
});
