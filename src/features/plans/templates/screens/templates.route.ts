import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { planOwnerOf } from '@features/plans/navigation/plan-owner';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { sortBy } from '@lib/lists/sort-by';
import { containsText } from '@lib/text/search';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { JobProductionPlanTemplatesLoader } from '../job-production-plan-templates-loader';
import type { TemplatePlan } from '../records/template-list';

export class TemplatesScreen extends filteredScreen(
  namedAsWritten({
    templateSearchQuery: filters.search({ label: 'Template name' }),
    materialSiteId: recordFilters.materialSite({ label: 'Material Site' }),
    businessUnitId: recordFilters.businessUnit({ label: 'Business Unit' }),
  }),
) {
  matches(template: TemplatePlan): boolean {
    const { templateSearchQuery, materialSiteId, businessUnitId } = this;
    const siteIds = template.jobProductionPlanMaterialTypes.map((material) => material.materialSiteId);

    return (
      containsText(template.label, templateSearchQuery.trim()) &&
      (!materialSiteId || siteIds.includes(materialSiteId)) &&
      (!businessUnitId || template.businessUnitId === businessUnitId)
    );
  }
}

export class TemplatesRoute extends Route {
  override screen = this.screenState(TemplatesScreen);

  /** The templates of this visit. Each visit loads them once, so that new templates show. The filters only narrow this list. */
  private loaded: { organizationId: string; templates: TemplatePlan[] } | undefined;

  override modelTask = modelTask(this, function* (): Flow<TemplatePlan[]> {
    const { organizationModelName, organizationId } = planOwnerOf(this.params);
    const loader = this.use(JobProductionPlanTemplatesLoader);

    if (this.loaded?.organizationId !== organizationId) {
      this.loaded = {
        organizationId,
        templates: yield* loader.reload(organizationModelName, organizationId),
      };
    }

    return sortBy(
      this.loaded.templates.filter((template) => this.screen.matches(template)),
      'label',
    );
  });

  override deactivate(): void {
    this.loaded = undefined;
  }
}
