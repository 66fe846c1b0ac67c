import type { Company } from '@features/management/companies/company';
import type { FilterInputProps } from '@ui/filters/filter';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useCultureValueChoices, useTeamChoices } from './praise-choices';

type Props = FilterInputProps & { company: Company };

export const PersonFilter = observer(function PersonFilter({ company, ...props }: Props) {
  return <Select<string> {...props} {...useTeamChoices(company)} />;
});

export const CultureValueFilter = observer(function CultureValueFilter({ company, ...props }: Props) {
  return <Select<string> {...props} {...useCultureValueChoices(company)} />;
});
