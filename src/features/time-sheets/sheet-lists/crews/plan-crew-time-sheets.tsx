import { useService } from '@core/services/use-service';
import { useQueryAll } from '@data/loading/use-query-all';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { useFormValues } from '@ui/forms/use-form-values';
import { observer } from 'mobx-react-lite';
import { REQUIREMENT_INCLUDES } from './crew-sheets';
import { CrewTimeSheets } from './crew-time-sheets';

export const PlanCrewTimeSheets = observer(function PlanCrewTimeSheets({ planId }: { planId: string }) {
  const { branchId } = useService(NavHierarchy);
  const display = useFormValues({ tab: 'manage', isLineItemsExpanded: true });
  const requirements = useQueryAll('crew-requirement', {
    filter: { 'job-production-plan': planId },
    include: REQUIREMENT_INCLUDES,
    meta: { 'job-production-plans': '-default', 'time-sheet': 'has_processed_exports' },
  });

  return <CrewTimeSheets brokerId={branchId ?? ''} from={requirements} display={display} />;
});
