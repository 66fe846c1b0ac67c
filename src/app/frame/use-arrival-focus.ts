import { Router } from '@core/router/router';
import { useService } from '@core/services/use-service';
import { useEffect, useRef } from 'react';

const CONTENT = 'main';

export function focusContent(): void {
  document.querySelector<HTMLElement>(CONTENT)?.focus({ preventScroll: true });
}

/**
 * A link takes the focus away with its page, or keeps it in the sidebar. So on another page Tab goes on from the top of the
 * content, unless something there holds the focus already, such as a form's first field or a tab that stays.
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
