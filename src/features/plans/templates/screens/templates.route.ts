import { Route } from '@core/router/route';
import type { Params } from '@core/router/route-name';
import { modelTask } from '@data/loading/model-task';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { sortByLetters } from '@lib/lists/sort-by';
import { containsText } from '@lib/text/search';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { JobProductionPlanTemplatesLoader } from '../job-production-plan-templates-loader';
import { planOwnerOf, requirePlanOwnerAccess } from '../plan-owner';
import type { TemplatePlan } from '../records/template-list';

export class TemplatesScreen extends filteredScreen({
  templateSearchQuery: filters.search({ label: 'Template name' }),
  materialSiteId: recordFilters.materialSite({ label: 'Material Site' }),
  businessUnitId: recordFilters.businessUnit({ label: 'Business Unit' }),
}) {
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

  override behaviours = [requirePlanOwnerAccess((): Params => this.params)];

  override modelTask = modelTask(this, function* () {
    const { organizationModelName, organizationId } = planOwnerOf(this.params);
    const loader = this.use(JobProductionPlanTemplatesLoader);

    const templates = yield* loader.reload(organizationModelName, organizationId);
    return sortByLetters(
      templates.filter((template) => this.screen.matches(template)),
      'label',
    );
  });
}
