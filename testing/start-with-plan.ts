import { addPlan } from '@demo/domains/plans/add-plan';
import { PlanParts } from '@features/plans/editor/plan-parts';
import { startPiece } from './start-piece';

/** A paving plan of its own, loaded as the form loads it, for a test of one editor. */
export async function startWithPlan() {
  const piece = await startPiece();
  const row = addPlan(piece.demo.db.get('job-sites', 1), { 'requires-materials': true });

  const plan = await piece.store.find('job-production-plan', row.id, { include: 'job-site,start-site' });
  const parts = piece.app.use(PlanParts);

  return {
    ...piece,
    row,
    plan,
    materials: await parts.materials(plan.id).load(),
    segments: await parts.segments(plan.id).load(),
  };
}
