import { useSyncExternalStore } from 'react';

const BREAKPOINTS = {
  xs: '(max-width: 576px)',
  sm: '(min-width: 577px) and (max-width: 767px)',
  md: '(min-width: 768px) and (max-width: 1023px)',
  lg: '(min-width: 1024px) and (max-width: 1279px)',
  xl: '(min-width: 1280px)',
};

function subscribe(onChange: () => void) {
  window.addEventListener('resize', onChange);

  return () => window.removeEventListener('resize', onChange);
}

function widthClass() {
  return Object.entries(BREAKPOINTS).find(([, query]) => window.matchMedia(query).matches)?.[0];
}

/** Returns how wide the window is, for layouts that CSS cannot change. Exactly one flag is true. */
export function useMedia() {
  const name = useSyncExternalStore(subscribe, widthClass);

  return {
    isXs: name === 'xs',
    isSm: name === 'sm',
    isMd: name === 'md',
    isLg: name === 'lg',
    isXl: name === 'xl',
  };
}
