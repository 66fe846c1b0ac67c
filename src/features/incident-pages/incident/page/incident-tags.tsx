import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { useQueryAll } from '@data/loading/use-query-all';
import { tryDelete, trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { followUp } from '@ui/forms/follow-up';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import type { IncidentProps } from './incident-props';

export const IncidentTags = observer(function IncidentTags({ incident }: IncidentProps) {
  const store = useService(Store);
  const tags = sortBy(incident.incidentTags, 'name');

  const allTags = useQueryAll('incident-tag', incident.isEditable ? {} : undefined);
  const offered = (allTags.value ?? []).filter((tag) => !tags.includes(tag) && tag.suits(incident));

  const toggleTask = useTask({ policy: 'drop' }, function* (incidentTagId: string) {
    const links = incident.incidentTagIncidents.filter((link) => link.incidentTagId === incidentTagId);

    if (links.length > 0) yield* tryDelete(links);
    else yield* trySave(store.create('incident-tag-incident', { incident, incidentTagId }));

    yield* followUp(incident, () => incident.reload({ include: 'incident-tags,incident-tag-incidents' }));
  });

  if (!incident.isEditable && tags.length === 0) return null;

  return (
    <Card title="Tags" isLoading={toggleTask.isRunning}>
      <CardBody className="grid grid-cols-1 gap-2">
        {tags.length > 0 && (
          <ul aria-label="Tags" className="flex flex-wrap gap-2">
            {tags.map(({ id, name }) => (
              <li key={id} className="flex max-w-full items-center">
                <Badge icon="tag">{name}</Badge>
                {incident.isEditable && (
                  <Btn
                    size="xs"
                    variant="ghost"
                    icon="times"
                    aria-label={joinPresent(['Remove', name])}
                    isDisabled={toggleTask.isRunning}
                    onClick={() => toggleTask.start(id)}
                  />
                )}
              </li>
            ))}
          </ul>
        )}
        {incident.isEditable && (
          <Select<string>
            label="Add a tag"
            isLabelHidden
            blankLabel="Add a tag"
            value={null}
            options={idOptions(sortBy(offered, 'name'), 'name')}
            {...loadingProps(allTags)}
            isDisabled={toggleTask.isRunning}
            onChange={toggleTask.start}
          />
        )}
      </CardBody>
    </Card>
  );
});
