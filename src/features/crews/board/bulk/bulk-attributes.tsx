import type { WritableValues } from '@core/reactive/assign';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { TeamMemberSelect } from '@features/plan-crew/people/team-member-select';
import { BusinessUnitPicker } from '@features/record-controls/pickers/organization-pickers';
import { NAMED_COLORS } from '@lib/colors/named-colors';
import { uniq } from '@lib/lists/uniq';
import { capitalize } from '@lib/text/casing';
import { TextInput } from '@ui/inputs/text-input';
import { Select } from '@ui/selects/select';
import type { ReactNode } from 'react';
import { JobSiteStartInput } from './job-site-start-input';
import { jobSiteStart } from './plan-times';

interface ValueProps {
  label: string;
  /** The attribute's value as text, also if it is a number or a time. */
  value: string | null;
  onChange: (value: string | null) => void;
}

export interface BulkAttribute {
  name: string;
  label: string;
  /** If true, the user can choose "none", which removes the value from the plans. */
  allowNull?: boolean;
  input: (props: ValueProps, plans: readonly CrewPlan[]) => ReactNode;
  valuesOf: (value: string | null, plan: CrewPlan) => WritableValues<CrewPlan>;
}

const COLOR_OPTIONS = NAMED_COLORS.filter(({ isArchived }) => !isArchived).map(({ label, value }) => ({
  value,
  label: capitalize(label),
  leading: <span style={{ backgroundColor: value }} className="size-3 shrink-0 rounded-full" />,
}));

const YES_NO = [
  { value: 'true', label: 'Yes' },
  { value: 'false', label: 'No' },
];

/** Returns the customer's id if all plans belong to one customer. */
function customerOf(plans: readonly CrewPlan[]): string | null {
  const [id, ...others] = uniq(plans.map(({ customerId }) => customerId));
  return others.length === 0 && id ? id : null;
}

const teamMemberInput: BulkAttribute['input'] = (props, plans) => {
  const customerId = customerOf(plans);
  const hint = customerId ? undefined : 'To choose from a team, select plans of only one customer.';

  return <TeamMemberSelect {...props} customerId={customerId} hint={hint} />;
};

/** The attributes that can be set on many plans at once. */
export const ATTRIBUTES: readonly BulkAttribute[] = [
  {
    name: 'explicitColorHex',
    label: 'Color',
    allowNull: true,
    input: (props) => <Select<string> {...props} options={COLOR_OPTIONS} />,
    valuesOf: (explicitColorHex) => ({ explicitColorHex }),
  },
  {
    name: 'explicitJobSiteStartTime',
    label: 'Start time at the job site',
    input: (props, plans) => <JobSiteStartInput {...props} plans={plans} />,
    valuesOf: (time, plan) => jobSiteStart(plan, time),
  },
  {
    name: 'isNotifyingCrew',
    label: 'Notify the crew',
    input: (props) => <Select<string> {...props} options={YES_NO} />,
    valuesOf: (value) => ({ isNotifyingCrew: value === 'true' }),
  },
  {
    name: 'jobNumber',
    label: 'Job number',
    input: (props) => <TextInput {...props} />,
    // Removes pasted blanks, because tickets are matched to the plan by this number.
    valuesOf: (jobNumber) => ({ jobNumber: jobNumber?.trim() }),
  },
];

export const RELATIONSHIPS: readonly BulkAttribute[] = [
  {
    name: 'planner',
    label: 'Planner',
    input: teamMemberInput,
    valuesOf: (plannerId) => ({ plannerId }),
  },
  {
    name: 'projectManager',
    label: 'Project manager',
    allowNull: true,
    input: teamMemberInput,
    valuesOf: (projectManagerId) => ({ projectManagerId }),
  },
  {
    name: 'businessUnit',
    label: 'Business unit',
    allowNull: true,
    input: (props) => <BusinessUnitPicker {...props} />,
    valuesOf: (businessUnitId) => ({ businessUnitId }),
  },
];
