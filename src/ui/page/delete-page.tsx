import type { RouteName } from '@core/router/route-name';
import { useNavigate, useRoute } from '@core/router/use-route';
import type { Loadable } from '@core/tasks/loadable';
import type { Run } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import type { BaseModel } from '@data/records/base-model';
import { FlashMessages } from '@platform/flash/flash-messages';
import { listOrHome } from '@session/guards/list-or-home';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { Btn } from '../buttons/btn';
import { Card, CardBody } from '../cards/card';
import { ServerErrors } from '../errors/server-errors';
import { Loaded } from '../states/loaded';
import { PageLayout } from './page-layout';

interface DeletePageProps<Model> {
  from: Loadable<Model | null>;
  /** "Job Site" */
  kind: string;
  nameOf: (record: Model) => ReactNode;
  /** Returns a warning, such as the plans that would lose this job site. */
  warningFor?: (record: Model) => ReactNode;
  /** Cancel leads here: the record's own page. */
  cancelTo: RouteName;
  /** The deleted record's user goes here: its list, or home if they may not see the list. */
  doneTo: RouteName;
  afterDelete?: (record: Model) => void;
  successMessage?: string;
  /** Flashed beside the server's words. */
  failureMessage?: string;
  /** For a delete of several steps. It must go on when the user leaves. */
  destroy?: (record: Model) => Run<unknown>;
}

/** A whole "destroy" screen: it asks, waits for the server, and stays with the server's words if that refuses. */
export function DeletePage<Model extends BaseModel>({ from, ...props }: DeletePageProps<Model>) {
  return (
    <PageLayout title={`Delete ${props.kind}`} icon="trash-alt" width="narrow">
      <Loaded<Model | null> from={from}>{(record) => <Question record={record} {...props} />}</Loaded>
    </PageLayout>
  );
}

// Not a `Form`, which Ctrl+S would submit.
const Question = observer(function Question<Model extends BaseModel>(
  props: Omit<DeletePageProps<Model>, 'from'> & { record: Model },
) {
  const { record, kind, nameOf, cancelTo, doneTo, afterDelete, successMessage, failureMessage } = props;
  const route = useRoute();
  const navigate = useNavigate();

  const deleteTask = useTask({ policy: 'drop', captureErrors: true }, function* () {
    const deleting = props.destroy?.(record) ?? record.destroyRecord();

    // Also when the user has left meanwhile.
    deleting.onFinish(({ state }) => {
      if (state === 'failed' && failureMessage) record.use(FlashMessages).error(failureMessage);
      if (state !== 'succeeded') return;
      if (successMessage) record.use(FlashMessages).success(successMessage);
      afterDelete?.(record);
    });

    yield* deleting;
    navigate(listOrHome(route, doneTo), { replace: true });
  });

  return (
    <>
      <Card>
        <CardBody>
          <p>
            Delete <strong className="font-semibold">{nameOf(record)}</strong>?
          </p>
          <p className="mt-1 text-ink-muted">This cannot be undone.</p>
        </CardBody>
      </Card>

      {props.warningFor?.(record)}
      <ServerErrors errors={deleteTask.serverErrors} />

      <div className="flex justify-end gap-2 max-sm:flex-col-reverse">
        <Btn isDisabled={deleteTask.isRunning} onClick={() => navigate(cancelTo)}>
          Cancel
        </Btn>
        <Btn variant="danger" isPending={deleteTask.isRunning} onClick={deleteTask.start}>
          {`Delete ${kind}`}
        </Btn>
      </div>
    </>
  );
});
