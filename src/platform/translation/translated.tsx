import { createContext, type ReactNode, type RefCallback, use } from 'react';
import { useAutoTranslate } from './use-auto-translate';

const IsTranslated = createContext(false);

/**
 * Shows a layout's texts in the user's language, and those of the dialogs and menus that are opened from it.
 * What is called by a name keeps it: see `ProperNames`.
 */
export function Translated({ disabled = false, children }: { disabled?: boolean; children: ReactNode }) {
  return (
    <IsTranslated value={!disabled}>
      <div ref={useAutoTranslate({ disabled })} className="contents">
        {children}
      </div>
    </IsTranslated>
  );
}

/** Whether this is shown in the user's language. */
export const useIsTranslated = () => use(IsTranslated);

/** For a surface that is drawn outside the layout from which it was opened. */
export function useOverlayTranslation(): RefCallback<Element> {
  return useAutoTranslate({ disabled: !useIsTranslated() });
}

/** For what is called by a name that `ProperNames` does not know, such as a machine or a question in the user's own words. */
export function asNamed(name: string | null | undefined): ReactNode {
  return name && <span translate="no">{name}</span>;
}
