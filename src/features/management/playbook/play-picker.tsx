import { useService } from '@core/services/use-service';
import { countOf } from '@lib/text/pluralize';
import { ClassificationOptions } from '@records/option-lists/classification-options';
import { SearchInput } from '@ui/inputs/search-input';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { LoadingRows } from '@ui/loading/loading-rows';
import { Dialog } from '@ui/overlays/dialog';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { ObjectiveDraftProps } from './form/objective-draft';
import { ObjectiveForm } from './form/objective-form';
import { PlayOptions } from './play-options';
import type { Objective } from './tree/objective-tree';
import { playsFor } from './tree/plays';

interface Props extends Pick<
  ObjectiveDraftProps,
  'organization' | 'projectId' | 'parent' | 'isTemplate' | 'tree'
> {
  onClose: () => void;
  afterSave: () => void;
}

/** Starts a new objective, as a copy of a play or empty. */
export const PlayPicker = observer(function PlayPicker({ onClose, afterSave, ...start }: Props) {
  const { stakeholders } = useService(ClassificationOptions);
  const { all } = useService(PlayOptions);
  const [search, setSearch] = useState('');
  const [stakeholderClassificationId, setStakeholder] = useState<string | null>(null);
  const [chosen, setChosen] = useState<{ play?: Objective }>();

  if (chosen)
    return (
      <ObjectiveForm
        {...start}
        objective={chosen.play}
        isClone={Boolean(chosen.play)}
        {...{ onClose, afterSave }}
      />
    );

  const plays = playsFor(all.value ?? [], start.tree, {
    isForProject: Boolean(start.projectId),
    search,
    stakeholderClassificationId,
  });

  return (
    <Dialog title="New Objective" description="Start from a play, or from scratch." onClose={onClose}>
      <div className="mb-4 grid grid-cols-1 items-end gap-3 sm:grid-cols-2">
        <SearchInput label="Search plays" value={search} onSearch={setSearch} />
        <Select<string>
          label="Stakeholder Classification"
          {...loadingProps(stakeholders)}
          blankLabel="Any"
          isClearable
          options={idOptions(stakeholders.value ?? [], 'title')}
          value={stakeholderClassificationId}
          onChange={setStakeholder}
        />
      </div>
      <List aria-label="Plays" size="sm" isInset>
        <ListItem icon="plus" title="From scratch" onClick={() => setChosen({})} />
        {plays.map((play) => (
          <ListItem
            key={play.id}
            icon="trophy"
            title={play.label}
            subtitle={play.description}
            aside={countOf(play.keyResults.length, 'key result')}
            onClick={() => setChosen({ play })}
          />
        ))}
      </List>
      {!all.value && all.isLoading && <LoadingRows count={3} />}
      <FailedPart heading="The plays could not be loaded" from={all} className="mt-4" />
    </Dialog>
  );
});
