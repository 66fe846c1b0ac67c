import type { RecordOf } from '@core/store/record-types';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { RootCauseForm } from './root-cause-form';
import { RootCauseRow } from './root-cause-row';

/** Edits why an incident happened, and the causes of each cause. Load the incident with its root causes and action items. */
export const RootCauseTree = observer(function RootCauseTree({
  incident,
}: {
  incident: RecordOf<'incident'>;
}) {
  const [isAdding, setAdding] = useState(false);
  const [addedId, setAddedId] = useState<string>();
  const trail = incident.rootCauseTrail;

  function afterAdding({ id }: RecordOf<'root-cause'>) {
    setAdding(false);
    setAddedId(id);
  }

  return (
    <Card
      title="Root Causes"
      actions={
        incident.isEditable && (
          <Btn size="sm" icon="plus" onClick={() => setAdding(true)}>
            Add Cause
          </Btn>
        )
      }
    >
      {trail.length === 0 && !isAdding && <EmptyState title="No causes found yet" isCompact />}

      {trail.length > 0 && (
        <ul aria-label="Root causes" className="divide-y *:px-gutter *:py-3">
          {trail.map((branch) => (
            <RootCauseRow key={branch.cause.id} {...{ incident, branch, addedId }} onAdded={setAddedId} />
          ))}
        </ul>
      )}

      {isAdding && (
        <CardBody>
          <RootCauseForm incident={incident} afterSave={afterAdding} onCancel={() => setAdding(false)} />
        </CardBody>
      )}
    </Card>
  );
});
