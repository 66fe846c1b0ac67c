import { createContext, type ReactNode, type RefCallback, use } from 'react';
import { useAutoTranslate } from './use-auto-translate';

const IsTranslated = createContext(false);

/**
 * Shows the texts of a layout in the user's language, also those of its dialogs and menus. Names are not
 * translated: see `ProperNames`.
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

/** Whether the texts around this view are translated. */
export const useIsTranslated = () => use(IsTranslated);

/** Use this for a dialog or menu that is drawn outside the layout from which it was opened. */
export function useOverlayTranslation(): RefCallback<Element> {
  return useAutoTranslate({ disabled: !useIsTranslated() });
}

/**
 * Marks a name, so that it is not translated. Use it for names that `ProperNames` does not know, such as a machine's, and for
 * texts that users have written.
 */
export function asNamed(name: string | null | undefined): ReactNode {
  return name && <span translate="no">{name}</span>;
}
