import { LoadingRows } from '@ui/loading/loading-rows';
import { type ComponentType, lazy, type ReactNode, Suspense } from 'react';

/** A piece whose code is fetched when it is first shown, so that the day opens quickly on a weak signal. */
export function onDemand<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  fallback: ReactNode = <LoadingRows shape="details" count={2} />,
) {
  const Piece = lazy(async () => ({ default: await load() }));

  return function OnDemand(props: Props) {
    return (
      <Suspense fallback={fallback}>
        <Piece {...props} />
      </Suspense>
    );
  };
}
