import type { SideMenu } from '@app/core/pages/side.menu';

/** The top-level entry that contains a page's address, at any depth. */
export function findTopMostNode(tree: SideMenu[], searchItem: string): SideMenu | undefined {
  return tree.find(({ path, submenus = [] }) => path === searchItem || findTopMostNode(submenus, searchItem));
}
