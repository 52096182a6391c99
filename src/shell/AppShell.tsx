import { AppLayout } from './AppLayout'
import { DevTaskProvider } from './DevTaskProvider'
import { NavigationProvider } from './NavigationProvider'
import { PageHeaderProvider } from './PageHeaderProvider'
import { SidebarCollapseProvider } from './SidebarCollapseProvider'
import { SidebarProvider } from './SidebarProvider'
import { SupportUnreadProvider } from './SupportUnreadProvider'

/** The frame around every signed-in screen, and what these screens share. */
export function AppShell() {
  return (
    <SidebarProvider>
      <SidebarCollapseProvider>
        <NavigationProvider>
          <DevTaskProvider>
            <SupportUnreadProvider>
              <PageHeaderProvider>
                <AppLayout />
              </PageHeaderProvider>
            </SupportUnreadProvider>
          </DevTaskProvider>
        </NavigationProvider>
      </SidebarCollapseProvider>
    </SidebarProvider>
  )
}
