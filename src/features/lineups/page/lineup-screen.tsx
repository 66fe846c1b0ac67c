import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { splitCommaList } from '@lib/lists/membership';
import { compact } from '@lib/values/presence';
import { MaterialTypeOptions } from '@records/option-lists/material-type-options';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { FilterHost } from '@ui/filters/filter';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { LoadedPlanChoice } from './loaded-plan-choice';
import type { PlanFilters } from './plan-filters';

const baseTypesOf = (screen: FilterHost) =>
  screen.use(MaterialTypeOptions).baseTypesOfBranch(screen.use(NavHierarchy).branchId);

export class LineupScreen extends filteredScreen({
  job: filters.search({ label: 'Job name or number' }),
  materialTypes: filters.choice({
    label: 'Materials',
    isMultiple: true,
    loadedBy: baseTypesOf,
    options: (screen) =>
      compact((baseTypesOf(screen).value ?? []).map((type) => type.qualifiedName)).map((name) => ({
        value: name,
        label: name,
      })),
  }),
  trailer: recordFilters.trailerClassification({ label: 'Requested trailer' }),
  assignedTrailer: recordFilters.trailerClassification({ label: 'Assigned trailer' }),
  businessUnits: recordFilters.businessUnit({ label: 'Business units', isMultiple: true }),
  planner: { input: (props) => <LoadedPlanChoice {...props} of="planners" /> },
  jobSite: { input: (props) => <LoadedPlanChoice {...props} of="jobSites" /> },
  foreman: { input: (props) => <LoadedPlanChoice {...props} of="foremen" /> },
}) {
  get planFilters(): PlanFilters {
    return {
      selectedTrailerClassification: this.trailer,
      selectedAssignedTrailerClassification: this.assignedTrailer,
      selectedMaterialTypes: splitCommaList(this.materialTypes),
      selectedBusinessUnits: splitCommaList(this.businessUnits),
      filterByPlanner: this.planner,
      filterByJobSite: this.jobSite,
      filterByForeman: this.foreman,
      filterByJob: this.job,
    };
  }
}
