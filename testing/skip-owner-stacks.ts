import * as React from 'react';

/**
 * In development React captures a stack for each element that it makes, up to 10,000 a second, to say in a warning who
 * drew what. That is a large part of the time of a screen's test, so React is told that the allowance is always spent.
 */
export function skipOwnerStacks(): void {
  const internals: unknown = Reflect.get(
    React,
    '__CLIENT_INTERNALS_DO_NOT_USE_OR_WARN_USERS_THEY_CANNOT_UPGRADE',
  );

  Object.defineProperty(internals ?? {}, 'recentlyCreatedOwnerStacks', {
    configurable: true,
    get: () => Infinity,
    set: () => {},
  });
}
