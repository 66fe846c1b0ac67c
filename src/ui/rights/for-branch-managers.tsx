import { useService } from '@core/services/use-service';
import { SessionUser } from '@session/user/session-user';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { Icon } from '../icons/icon';

interface Props {
  /** If false, other users see nothing instead of an explanation. */
  highlightPermission?: boolean;
  children: ReactNode;
}

/** Shows its content to the branch's managers and to administrators. Other users read who may use it. */
export const ForBranchManagers = observer(function ForBranchManagers(props: Props) {
  const { isAdmin, isManagerMemberOfBranch } = useService(SessionUser);
  if (isAdmin || isManagerMemberOfBranch) return props.children;
  if (props.highlightPermission === false) return null;

  return (
    <span className="inline-flex items-center gap-1.5 text-sm text-ink-muted">
      <Icon name="lock" size="sm" />
      Requires Admin or Branch Manager
    </span>
  );
});
