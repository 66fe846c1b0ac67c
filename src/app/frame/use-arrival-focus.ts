import { Router } from '@core/router/router';
import { useService } from '@core/services/use-service';
import { useEffect, useRef } from 'react';

const CONTENT = 'main';

export function focusContent(): void {
  document.querySelector<HTMLElement>(CONTENT)?.focus({ preventScroll: true });
}

/**
 * Moves the focus to the top of the content when another page opens, so that Tab goes on from there. Otherwise, the focus would
 * be lost with the old page, or stay in the sidebar. If something in the new page has the focus already, such as a form's first
 * field, it keeps it.
 */
export function useArrivalFocus(): void {
  const { current } = useService(Router);
  const path = current?.path;
  const lastPath = useRef(path);

  useEffect(() => {
    const isFirst = lastPath.current === undefined;
    lastPath.current = path;

    const holder = `${CONTENT}, [role=dialog], [role=alertdialog], [data-notices]`;
    if (!isFirst && !document.activeElement?.closest(holder)) focusContent();
  }, [path]);
}
