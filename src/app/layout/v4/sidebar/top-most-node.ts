import type { SideMenu } from '@app/core/pages/side.menu';

/** The top-level entry that holds a page's address, at whatever depth. */
export function findTopMostNode(tree: SideMenu[], searchItem: string): SideMenu | undefined {
  return tree.find(({ path, submenus = [] }) => path === searchItem || findTopMostNode(submenus, searchItem));
}
