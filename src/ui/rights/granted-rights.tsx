import { useApp } from '@core/services/use-service';
import { uniq } from '@lib/lists/uniq';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { dereferenceLabel } from '@session/rights/dereference-label';
import { type LabelledRight, type RightsLabels, rightsLabels } from '@session/rights/rights-labels';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect } from 'react';
import { Icon } from '../icons/icon';

interface Props {
  /** The user needs at least one of these rights. */
  granted: readonly LabelledRight[];
  /** The rights of a record. By default, the rights that belong to no record. */
  resolver?: RightsLabels;
  /** If false, users without the right see nothing instead of an explanation. */
  highlightPermission?: boolean;
  children: ReactNode;
}

/** Shows its content to users who have the right. The others read which right they need. */
export const GrantedRights = observer(function GrantedRights(props: Props) {
  const app = useApp();
  const { granted, resolver = rightsLabels({ app }), highlightPermission = true, children } = props;

  const labels = granted.map((right) => dereferenceLabel(right, resolver.labelsFor));
  const unlabelled = granted.filter((_, index) => labels[index] === '').join(', ');

  useEffect(() => {
    if (unlabelled)
      app.use(ErrorReports).error(`Unable to dereference label for granted rights: ${unlabelled}`);
  }, [app, unlabelled]);

  if (resolver.resolve(granted)) return children;

  const joinedLabels = uniq(labels).filter(Boolean).join(' or ');
  if (!highlightPermission || !joinedLabels) return null;

  return (
    <span className="inline-flex items-center gap-1.5 text-sm text-ink-muted">
      <Icon name="lock" size="sm" />
      Requires {joinedLabels}
    </span>
  );
});
