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
  /** The type of the record in words, such as "Job Site". */
  kind: string;
  nameOf: (record: Model) => ReactNode;
  /** Returns a warning, such as the plans that would lose this job site. */
  warningFor?: (record: Model) => ReactNode;
  /** Where Cancel leads: the page of the record. */
  cancelTo: RouteName;
  /** Where the user goes after the delete: the list of these records, or the home page if the user may not see the list. */
  doneTo: RouteName;
  afterDelete?: (record: Model) => void;
  successMessage?: string;
  /** A notice that shows in addition to the server's error. */
  failureMessage?: string;
  /** Deletes the record, if that takes several steps. It must go on when the user leaves the page. */
  destroy?: (record: Model) => Run<unknown>;
}

/** A whole screen that deletes a record. It asks the user, and waits for the server. If the server refuses, its error shows. */
export function DeletePage<Model extends BaseModel>({ from, ...props }: DeletePageProps<Model>) {
  return (
    <PageLayout title={`Delete ${props.kind}`} icon="trash-alt" width="narrow">
      <Loaded<Model | null> from={from}>{(record) => <Question record={record} {...props} />}</Loaded>
    </PageLayout>
  );
}

// This is no `Form`, because Ctrl+S would then delete the record.
const Question = observer(function Question<Model extends BaseModel>(
  props: Omit<DeletePageProps<Model>, 'from'> & { record: Model },
) {
  const { record, kind, nameOf, cancelTo, doneTo, afterDelete, successMessage, failureMessage } = props;
  const route = useRoute();
  const navigate = useNavigate();

  const deleteTask = useTask({ policy: 'drop', captureErrors: true }, function* () {
    const deleting = props.destroy?.(record) ?? record.destroyRecord();

    // This also runs if the user has left the page.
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
