import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { validations, type Validations } from '@core/validation/validations';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { PhaseRevenueItem, RevenueItem } from '@features/projects/estimates/estimate-parent';
import type { QuantityStrategy } from '@records/project-items/quantity-strategies';

export const NEW_PHASE = 'new';

/** Puts a revenue item in a phase, which can be a new one. After a refusal, the next try uses the records that exist already. */
export class PhaseAssignment {
  @tracked accessor selectedPhaseId: string | null = null;
  @tracked accessor newPhaseName = '';
  @tracked accessor newPhaseDescription = '';
  @tracked accessor quantityStrategy: QuantityStrategy | undefined;
  @tracked accessor note: string | undefined;

  readonly validations: Validations = validations(this, () => ({
    newPhaseName: this.selectedPhaseId === NEW_PHASE && validates.presence(),
  }));

  private phaseItem: PhaseRevenueItem | undefined;

  constructor(private readonly projectId: string) {}

  *save(projectRevenueItem: RevenueItem): Flow<PhaseRevenueItem> {
    const store = projectRevenueItem.use(Store);

    if (this.selectedPhaseId === NEW_PHASE) {
      const phase = yield* saveValues(store.create('project-phase', { projectId: this.projectId }), {
        name: this.newPhaseName,
        description: this.newPhaseDescription,
      });
      this.selectedPhaseId = phase.id;
    }

    this.phaseItem = yield* saveValues(
      this.phaseItem ?? store.create('project-phase-revenue-item', { projectRevenueItem }),
      {
        projectPhaseId: this.selectedPhaseId,
        ...(this.quantityStrategy && { quantityStrategy: this.quantityStrategy }),
        ...(this.note !== undefined && { note: this.note }),
      },
    );

    return this.phaseItem;
  }
}
