import { useService } from '@core/services/use-service';
import { useBranchId } from '@features/record-controls/pickers/use-branch-id';
import { sortBy } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import { containsText } from '@lib/text/search';
import type { Maybe } from '@lib/values/presence';
import type { ClearableProps } from '@ui/inputs/input-props';
import { loadingProps } from '@ui/selects/loading-props';
import { Select, type SelectProps } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import {
  type Classification,
  ClassificationOptionsLoader,
  type ClassificationType,
} from './classification-options-loader';

const MIN_SEARCH_LENGTH = 2;

type Props = ClearableProps<string> &
  Pick<SelectProps<string>, 'blankLabel' | 'onCreate'> & {
    modelName: ClassificationType;
    existingIds?: readonly string[];
    /** If given, only its children are offered. */
    parentId?: Maybe<string>;
    /** If true, only classifications without a parent are offered. */
    isUltimateProjectCostClassification?: boolean;
    /** Replaces the search by name. */
    matches?: (classification: Classification, text: string) => boolean;
  };

/** Returns the name with its parent's, such as "Trucking (Direct Costs)". */
function labelOf({ name, parent }: Classification): string {
  return joinPresent([name, parent && `(${parent.fullClassificationName})`], ' ');
}

function matchesName({ name }: Classification, text: string): boolean {
  return text.length < MIN_SEARCH_LENGTH || containsText(name, text);
}

/** Chooses a cost, resource or revenue classification, by id. The branch's own are listed first. */
export const ClassificationSelect = observer(function ClassificationSelect(props: Props) {
  const {
    modelName,
    existingIds = [],
    parentId,
    isUltimateProjectCostClassification,
    matches = matchesName,
  } = props;
  const list = useService(ClassificationOptionsLoader).inScopeOptions(modelName, useBranchId({}));
  const [searchQuery, setSearchQuery] = useState('');

  const inScope = list.value ?? [];
  const selected = inScope.find(({ id }) => id === props.value);
  const offered = inScope
    .filter((each) => matches(each, searchQuery.trim()) && !existingIds.includes(each.id))
    .filter((each) =>
      parentId ? each.parentId === parentId : !isUltimateProjectCostClassification || !each.parentId,
    );

  return (
    <Select<string>
      {...props}
      {...loadingProps(list)}
      options={sortBy(offered, (each) => (each.brokerId ? 0 : 1)).map((each) => ({
        value: each.id,
        label: labelOf(each),
        group: each.brokerId ? 'This branch' : 'Generic',
      }))}
      selectedLabel={selected && labelOf(selected)}
      onOpen={() => {
        setSearchQuery('');
        list.retry();
      }}
      onSearch={setSearchQuery}
    />
  );
});
