import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Loadable } from '@core/tasks/loadable';
import { Masking } from '@data/masking/masking';
import { sortBy } from '@lib/lists/sort-by';
import { titleize } from '@lib/text/casing';
import type { Filter, FilterInputProps } from '@ui/filters/filter';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { createContext, use } from 'react';

/** The developers and people of the listed projects, which the filters offer. */
export const ProjectFilterInfo = createContext<Loadable<RecordOf<'project-model-filter-info'>> | null>(null);

type Attribute = 'developer' | 'project_manager' | 'estimator';

const ProjectListFilter = observer(function ProjectListFilter({
  attribute,
  ...props
}: FilterInputProps & { attribute: Attribute }) {
  const info = use(ProjectFilterInfo);
  const masking = useService(Masking);

  const options = sortBy(info?.value?.optionsOf(attribute, 'name') ?? [], 'name').map(({ id, name }) => ({
    value: id,
    label: masking.shown(attribute === 'developer' ? 'company-name' : 'name', name),
  }));

  return <Select {...props} {...(info && loadingProps(info))} options={options} blankLabel="Select" />;
});

export function projectListFilter(attribute: Attribute): Filter {
  return {
    label: titleize(attribute.replaceAll('_', ' ')),
    sentAs: attribute,
    input: (props) => <ProjectListFilter {...props} attribute={attribute} />,
  };
}
