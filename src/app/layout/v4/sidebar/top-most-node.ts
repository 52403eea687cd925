import type { SideMenu } from '@app/shared/models/side.menu';

/** The top-level entry that holds a page's address, at whatever depth. */
export function findTopMostNode(tree: SideMenu[], searchItem: string): SideMenu | undefined {
  return tree.find(({ path, submenus = [] }) => path === searchItem || findTopMostNode(submenus, searchItem));
}

/** The address of the entry whose page is open, or a page below it. */
export function findOpenPath(tree: SideMenu[], url: string): string | undefined {
  const [page] = url.split('?');
  return pathsOf(tree)
    .filter((path) => `${page}/`.startsWith(`${path}/`))
    .sort((one, other) => other.length - one.length)[0];
}

function pathsOf(tree: SideMenu[]): string[] {
  return tree.flatMap(({ path, submenus = [] }) => [...(path ? [path] : []), ...pathsOf(submenus)]);
}
