import { useParam, useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { trySave } from '@data/persistence/try-save';
import { without } from '@lib/lists/membership';
import { countOf } from '@lib/text/pluralize';
import type { TruckerConfig } from '@records/ticket-imports/truckers-config';
import { Btn } from '@ui/buttons/btn';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Confirm } from '@ui/overlays/confirm';
import { RecordPage } from '@ui/page/record-page';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { TruckerConfigDialog } from '../trucker-config-dialog';
import { type TicketReportType, truckerNameOf } from '../trucker-config-draft';
import { ReportTypeRoute } from './report-type.route';

export const ReportTypeView = observer(function ReportTypeView() {
  const { modelTask } = useRoute(ReportTypeRoute);
  const brokerId = useParam('branch_id');
  const [edited, setEdited] = useState<TruckerConfig | 'new' | null>(null);

  return (
    <RecordPage
      from={modelTask}
      title="Ticket Report Type"
      icon="file"
      header={(type) => ({
        title: type.name ?? `Type #${type.id}`,
        actions: (
          <Btn variant="primary" icon="plus" onClick={() => setEdited('new')}>
            Add Trucker
          </Btn>
        ),
      })}
    >
      {(type) => (
        <>
          <TruckersConfig type={type} onEdit={setEdited} />
          {edited && (
            <TruckerConfigDialog
              {...{ type, brokerId }}
              config={edited === 'new' ? undefined : edited}
              onClose={() => setEdited(null)}
            />
          )}
        </>
      )}
    </RecordPage>
  );
});

const TruckersConfig = observer(function TruckersConfig({
  type,
  onEdit,
}: {
  type: TicketReportType;
  onEdit: (config: TruckerConfig) => void;
}) {
  const confirm = useService(Confirm);

  /** Removes one entry. The same trucker may have others, which stay. */
  const removeTask = useTask({ policy: 'drop' }, function* (config: TruckerConfig) {
    const question = {
      title: `Remove the patterns of ${truckerNameOf(type.app, config)}?`,
      confirmLabel: 'Remove',
      isDestructive: true,
    };
    if (!(yield* confirm.ask(question))) return;

    yield* trySave(type, { truckersConfig: without(type.truckersConfig, config) });
  });

  if (type.truckersConfig.length === 0)
    return (
      <EmptyState
        icon="trucker"
        title="No trucker's vehicles are recognised yet"
        description="Add a trucker, and say how its vehicle numbers stand in these reports."
      />
    );

  return (
    <List aria-label="Truckers">
      {type.truckersConfig.map((config, index) => (
        <ListItem
          key={`${config.id} ${index}`}
          title={truckerNameOf(type.app, config)}
          subtitle={countOf(config.vehiclesPatterns.length, 'pattern')}
          actions={
            <>
              <Btn size="sm" onClick={() => onEdit(config)}>
                Edit
              </Btn>
              <Btn size="sm" variant="ghost" onClick={() => removeTask.start(config)}>
                Remove
              </Btn>
            </>
          }
        />
      ))}
    </List>
  );
});
