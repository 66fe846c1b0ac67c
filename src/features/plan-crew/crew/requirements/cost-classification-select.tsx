import { uniqBy } from '@lib/lists/uniq';
import { capitalize } from '@lib/text/casing';
import type { Maybe } from '@lib/values/presence';
import { Checkbox } from '@ui/inputs/checkbox';
import type { InputProps } from '@ui/inputs/input-props';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { getFilteredCostItems, isSuggestedFor } from './cost-items';
import type { CrewChoices } from './crew-choices';

interface Props extends InputProps<string, string | null> {
  choices: CrewChoices;
  /** The requirement's classification. While nothing is chosen, the select suggests the items that match it. */
  suggestFor?: Maybe<string>;
  selectedLabel?: Maybe<string>;
  blankLabel?: string;
}

/** Chooses among the cost classifications of the plan's revenue items. */
export const CostClassificationSelect = observer(function CostClassificationSelect({
  choices,
  suggestFor,
  ...field
}: Props) {
  const { costItems, props } = choices;
  const [query, setQuery] = useState('');
  const [isOnlyMatching, setIsOnlyMatching] = useState(true);

  const items = costItems.value ?? [];
  const suggested = field.value ? [] : items.filter((item) => isSuggestedFor(item, suggestFor));
  const resourceName = isOnlyMatching ? capitalize(props.resourceType) : null;

  const options = [
    ...getFilteredCostItems(suggested, { resourceName: null, query }),
    ...getFilteredCostItems(items, { resourceName, query }),
  ].flatMap((item) =>
    item.projectCostClassificationId
      ? {
          value: item.projectCostClassificationId,
          label: item.projectCostClassification?.name ?? '',
          description: item.projectResourceClassification?.name,
          group: suggested.includes(item) ? 'Suggested' : 'Cost items',
        }
      : [],
  );

  return (
    <div className="flex flex-col gap-2">
      <Select<string>
        {...field}
        isClearable
        options={uniqBy(options, 'value')}
        emptyText="No cost item of the plan's revenue items matches"
        {...loadingProps(costItems)}
        isLoading={costItems.isComputing && options.length === 0}
        onSearch={setQuery}
        onOpen={() => {
          setQuery('');
          // The user may have put a revenue item on the plan since the last load.
          costItems.retry();
        }}
      />
      <Checkbox
        label={`Only ${props.resourceType} cost items`}
        value={isOnlyMatching}
        onChange={setIsOnlyMatching}
      />
    </div>
  );
});
