/** Returns the title bar's text for a screen's main action, based on its route name. */
export function actionLabel(routeName: string | null | undefined): string | undefined {
  if (!routeName) return '';
  if (/(edit|edit\.index|new)$/.test(routeName)) return 'Save';
  return routeName.endsWith('search') ? 'Go' : undefined;
}
