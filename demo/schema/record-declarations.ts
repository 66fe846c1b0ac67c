/*
 * Hands out a new, empty list of type declarations at each call.
 */
import type { TypeDeclaration } from './resource-type';

export function recordDeclarations(): TypeDeclaration[] {
  return [];
}
