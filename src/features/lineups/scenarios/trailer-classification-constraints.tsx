import type { TrailerClassificationConstraint } from '@records/lineup-scenarios/lineup-scenario-trucker';
import { Badge } from '@ui/badges/badge';
import { Icon } from '@ui/icons/icon';
import { observer } from 'mobx-react-lite';
import { useTrailerClassNames } from './use-trailer-class-names';

interface Props {
  constraints: readonly TrailerClassificationConstraint[];
  /** Names the excluded classes, instead of only counting them. */
  isExpandedMaterialConstraints: boolean;
}

const idOf = (constraint: TrailerClassificationConstraint) => String(constraint.trailer_classification_id);

/** Shows the trailer classes of which a trucker gets no shifts, or only a limited number. */
export const TrailerClassificationConstraints = observer(function TrailerClassificationConstraints({
  constraints,
  isExpandedMaterialConstraints: isExpanded,
}: Props) {
  const nameOf = useTrailerClassNames(constraints.map(idOf));
  const excluded = constraints.filter((each) => each.maximum_assignment_count === 0);
  const capped = constraints.filter((each) => (each.maximum_assignment_count ?? 0) > 0);
  if (excluded.length + capped.length === 0) return null;

  return (
    <Badge>
      <Icon name="tractor" size="sm" label="Trailers" />
      {excluded.length > 0 && (
        <>
          <Icon name="ban" size="sm" label="Not" />
          {isExpanded ? excluded.map((each) => nameOf(idOf(each))).join(', ') : <b>{excluded.length}</b>}
        </>
      )}
      {capped.length > 0 && (
        <>
          <b>0&lt;</b>{' '}
          {capped.map((each) => `${nameOf(idOf(each))}|${each.maximum_assignment_count ?? ''}`).join(' ')}
        </>
      )}
    </Badge>
  );
});
