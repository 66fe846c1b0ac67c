import { statuses } from '@records/plans/status/plan-statuses';
import type { Filter } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { ColorInput, CustomersInput, FlagsInput, OptionsInput } from './filter-inputs';
import type { OptionKind } from './plan-selections';
import { ReferenceInput } from './reference-input';

const TICKET_MAKERS = [
  { value: 'user', label: 'Driver' },
  { value: 'material_site', label: 'Material site' },
];

function ofOptions(label: string, kind: OptionKind): Filter {
  return { label, input: (props) => <OptionsInput {...props} kind={kind} /> };
}

export const PLAN_FILTER_TABLE = namedAsWritten({
  jobNameOrNumber: filters.search({ label: 'Job name or number' }),
  statuses: filters.choice({ label: 'Status', options: statuses, isMultiple: true }),
  customers: { label: 'Customer', input: (props) => <CustomersInput {...props} /> },
  planners: ofOptions('Planner', 'planners'),
  materialTypes: ofOptions('Material', 'materialTypes'),
  sites: ofOptions('Site', 'sites'),
  others: { label: 'Flags', input: (props) => <FlagsInput {...props} /> },
  businessUnits: ofOptions('Business Unit', 'businessUnits'),
  projectManagers: ofOptions('Project Manager', 'projectManagers'),
  trailerClassifications: ofOptions('Trailer', 'trailerClassifications'),
  ticketMaker: filters.choice({ label: 'Ticket Maker', options: TICKET_MAKERS }),
  colorHex: { label: 'Color', input: (props) => <ColorInput {...props} /> },
  hasJobProductionPlanSegmentDescriptionLike: filters.text({ label: 'Segment' }),
  referenceData: { label: 'Reference', input: (props) => <ReferenceInput {...props} /> },
  ultimateMaterialTypes: { label: 'Material' },
  jobSite: filters.record({ label: 'Job Site', model: 'job-site', attribute: 'name' }),
});
